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

const kindOf = (isBotShown: boolean, isManualShown: boolean) => {
  if (isBotShown && !isManualShown) return PlacedOrderStrategyIdType.bot;
  if (isManualShown && !isBotShown) return PlacedOrderStrategyIdType.manual;
  return PlacedOrderStrategyIdType.all;
};

/**
 * Returns which orders a chart shows; `kind` has no meaning if `isShown` is false. Before the first selection, spot charts show
 * the orders of all bots, and futures charts those of none.
 */
export const getPlacedOrderDisplay = ({ isFuture, botIds, isManualShown }: DisplaySettings) => {
  const isBotShown = botIds ? botIds.length > 0 : !isFuture;
  return { isShown: isBotShown || isManualShown, kind: kindOf(isBotShown, isManualShown) };
};
