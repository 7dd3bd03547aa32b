// Code that only signed-in customers need. `UserController` imports it later, so that the app starts faster for guests.
export { deleteSharedFiles } from '#/platform/files'
export { LoginSqlite } from '#/user/repository/sqlite/LoginSqlite'
export { registerDevice, registerDeviceOrSignOut, unregisterDevice } from './devices'
export { clearGuestFavorites, sendGuestFavorites } from './favorites/guestFavorites'
export { fetchCustomer } from './fetchCustomer'
export { UserSqliteController } from './UserSqliteController'
