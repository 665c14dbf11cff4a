/** Lock key for changes of a dual investment: only one runs at a time. `id`: its `client_dual_id`. */
export const orderLockKey = (id: string) => `dual/${id}`;
