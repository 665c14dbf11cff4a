import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { type HedgeSide, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { hasVisibleSettings } from '@/bot/share/sharedBot';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { coinName } from '@/market/pair/coinName';
import { priceFormat } from '@/market/pair/priceFormat';
import { useLatestPrice } from '@/market/ticker/latestPrice';

const titles = {
  long: 'grid_hedge_futures_long_init_price_title',
  short: 'grid_hedge_futures_short_init_price_title',
} as const;

/** Entry or trigger prices of a shared hedge's two grids, and the current price. */
export const HedgeEntryPrices = ({ order }: { order: ExchangeOrder }) => {
  const st = useStr();
  const num = useNum();
  const { base, quote, symbol, exchangeGridV4FuturesHedgeGridOrder: hedge } = order;
  const format = priceFormat(useSymbolWithDefault(symbol));
  const latest = useLatestPrice({ base, quote });
  if (!hedge || !hasVisibleSettings(order)) return null;
  const price = (value: unknown) => {
    const knownPrice = Number(value) > 0 ? Number(value) : undefined;
    return num(knownPrice, { ...format, coin: coinName(quote) });
  };
  const startPriceOf = (side: HedgeSide) => {
    const grid = hedge[side];
    if (!grid) return undefined;
    const { condition, initPrice, openInitPrice, isConditionAndNotTriggered } = grid;
    // `condition` is the trigger price. When it has been reached, the grid may still have to start: `initPrice` is 0 until then, so
    // there is no entry price to show.
    const isStarting = Number(condition) > 0 && !(initPrice > 0);
    if (isConditionAndNotTriggered || isStarting)
      return `${price(condition)} (${st('grid_hedge_futures_not_triggered')})`;
    // `openInitPrice` is the entry price; records without it have it in `initPrice`.
    return price(openInitPrice || initPrice);
  };
  return (
    <ParamsList
      omitEmpty
      data={[
        ...hedgeSides.map((side) => ({ title: st(titles[side]), value: startPriceOf(side) })),
        { title: st('bot_card_price'), value: price(latest) },
      ]}
    />
  );
};
