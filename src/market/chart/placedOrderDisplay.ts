/** Orders that a chart requests. */
export enum PlacedOrderStrategyIdType {
  all = 'all',
  bot = 'bot',
  manual = 'manual',
}

interface DisplaySettings {
  isFuture: boolean;
  /** Bots selected for the pair. Undefined before the first selection. */
  botIds?: string[];
  isManualShown: boolean;
}

/**
 * Returns which orders a chart shows; `kind` has no meaning if `isShown` is false. Before the first selection, spot charts show
 * the orders of all bots, and futures charts those of none.
 */
export const getPlacedOrderDisplay = ({ isFuture, botIds, isManualShown }: DisplaySettings) => {
  const isBotShown = botIds ? botIds.length > 0 : !isFuture;
  const onlyKind = isBotShown ? PlacedOrderStrategyIdType.bot : PlacedOrderStrategyIdType.manual;
  return {
    isShown: isBotShown || isManualShown,
    kind: isBotShown === isManualShown ? PlacedOrderStrategyIdType.all : onlyKind,
  };
};
