/** Which placed orders a chart asks for. */
export enum PlacedOrderStrategyIdType {
  all = 'all',
  bot = 'bot',
  manual = 'manual',
}

interface Choice {
  isFuture: boolean;
  /** The bots that the user chose for the pair; nothing before the first choice. */
  botIds?: string[];
  isManualShown: boolean;
}

/** Before the user has chosen, a spot chart shows the orders of all bots and a futures chart those of none. */
export const getPlacedOrderDisplay = ({ isFuture, botIds, isManualShown }: Choice) => {
  const isBotShown = botIds ? botIds.length > 0 : !isFuture;
  const single = isBotShown ? PlacedOrderStrategyIdType.bot : PlacedOrderStrategyIdType.manual;
  return {
    isShown: isBotShown || isManualShown,
    kind: isBotShown === isManualShown ? PlacedOrderStrategyIdType.all : single,
  };
};
