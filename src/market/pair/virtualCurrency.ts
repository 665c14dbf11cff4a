/** The coin code of the demo-trading currency. Screens have a text of their own for it. */
export const VIRTUAL_CURRENCY = 'VAVERU';
