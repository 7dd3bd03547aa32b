// `UserController` imports this code only when it is needed, so that the app starts faster for guests.
export { deleteSharedFiles } from '#/platform/files'
export { LoginSqlite } from '#/user/repository/sqlite/LoginSqlite'
export { registerDevice, registerDeviceOrSignOut, unregisterDevice } from './devices'
export { clearPhoneFavorites, sendGuestFavorites } from './favorites/guestFavorites'
export { fetchCustomer } from './fetchCustomer'
export { finishInterruptedSignOut } from './finishInterruptedSignOut'
export { loadGuestFavorites } from './UserSqliteController'
