/** The coin code of the demo-trading currency. Screens show it as "vusd_tag". */
export const VIRTUAL_CURRENCY = 'VAVERU';
