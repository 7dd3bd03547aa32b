// All that only a signed-in customer needs: `UserController` fetches it when there is one, so a guest's start carries none of it.
export { deleteOpenedFiles } from '#/platform/files'
export { LoginSqlite } from '#/user/repository/sqlite/LoginSqlite'
export { checkDevice, registerDevice, unregisterDevice } from './devices'
export { clearGuestFavorites, sendGuestFavorites } from './favorites/guestFavorites'
export { fetchCustomer } from './fetchCustomer'
export { UserSqliteController } from './UserSqliteController'
