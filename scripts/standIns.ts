// Makes a script, and the app that it builds, use the stand-ins instead of the services in `.env`. It must be imported first,
// because `sandbox/environment.ts` reads this variable as soon as it is loaded.
process.env.STAND_INS = '1'
