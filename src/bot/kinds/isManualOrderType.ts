/** Server types of manual orders, which some lists of bots contain. */
const manualOrderTypes: ReadonlySet<unknown> = new Set(['spot_lite']);

/** Whether a record in a list of bots is a manual order, judged by its server type. */
export const isManualOrderType = (type: unknown): boolean => manualOrderTypes.has(type);
