// The customer services, one file for each feature: `import * as ClientRepository from '#/user/repository/ClientRepository'`.
export {}
