import { storedFlag } from './storedValue'

/** Whether the customer lets the app know where the phone is. */
export const LocationSqlite = storedFlag('location_db.db', 'location', 'accepted')
