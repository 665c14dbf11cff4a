import type { androidPermissions as phone } from './androidPermissions';

/** A browser has none of them. */
export const androidPermissions: typeof phone = {
  check: async () => 'unavailable',
  request: async () => 'unavailable',
};
