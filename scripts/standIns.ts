// Imported first: whatever `.env` says, the stand-ins answer, to this script and to the app that it builds.
process.env.STAND_INS = '1'
