// Stores simulated futures orders.

import type { FuturesOrder } from './order';

export const createOrderStore = () => {
  const orders = new Map<string, FuturesOrder>();
  /** For each waiting order, the function that stops watching the price, or cancels the timer for the next part. */
  const stopFunctions = new Map<string, () => void>();

  return {
    add: (order: FuturesOrder) => orders.set(order.id, order),
    find: (id: string) => orders.get(id),
    all: () => [...orders.values()],
    /** Adds the order to the waiting ones: those that are filled later, at their price or part by part. */
    wait: (order: FuturesOrder, stop: () => void) => stopFunctions.set(order.id, stop),
    stopWaiting: ({ id }: FuturesOrder) => {
      stopFunctions.get(id)?.();
      stopFunctions.delete(id);
    },
    waitingOf: (userId: string) =>
      [...stopFunctions.keys()]
        .flatMap((id) => orders.get(id) ?? [])
        .filter((order) => order.userId === userId),
  };
};
export type OrderStore = ReturnType<typeof createOrderStore>;
