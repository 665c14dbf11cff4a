/** Code of the demo trading currency. Its display name is a text of the app. */
export const VIRTUAL_CURRENCY = 'VAVERU';
