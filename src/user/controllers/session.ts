// All that only a signed-in customer needs: `UserController` fetches it when there is one, so a guest's start carries none of it.
export { forgetFiles } from '#/platform/files'
export { LoginSqlite } from '#/user/repository/sqlite/LoginSqlite'
export { loadCustomer } from './customerData'
export { checkDevice, listDevice, strikeOffDevice } from './devices'
export { forgetFavorites, handOverFavorites } from './favorites/guestFavorites'
export { UserSqliteController } from './UserSqliteController'
