// Spare: belongs to the interface of this area, but no page uses it at present.

import type { androidPermissions as phone } from './androidPermissions';

/** These permissions don't exist in browsers. */
export const androidPermissions: typeof phone = {
  check: async () => 'unavailable',
  request: async () => 'unavailable',
};
