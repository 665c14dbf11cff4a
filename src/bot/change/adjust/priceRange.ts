import { $st } from '@/base/texts/translate';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { configureMartingaleStopPriceRange } from '@/bot/change/portfolioSettings';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** An empty text means that there is no limit. */
interface Range {
  top: string;
  bottom: string;
}

const limitText = (price = 0) => (price ? new SafeDecimal(price).toFixed() : '');

export const priceRangeOf = ({ exchangeMTGOrder }: ExchangeOrder, base: string): Range => {
  const coin = exchangeMTGOrder?.coins.find((entry) => entry.base === base);
  return { top: limitText(coin?.stopScalingPrice), bottom: limitText(coin?.stopScalingPriceBottom) };
};

export const isSameRange = (a: Range, b: Range) =>
  Number(a.top) === Number(b.top) && Number(a.bottom) === Number(b.bottom);

/** Whether the lowest price is not below the highest: the bot would never buy. */
export const isRangeInverted = ({ top, bottom }: Range) =>
  Number(top) > 0 && Number(bottom) > 0 && new SafeDecimal(bottom).greaterThanOrEqualTo(top);

/** Sets the price range in which a martingale buys one of its coins. */
export const changePriceRange = defineBotChange({
  ifUnchanged: (bot, base: string) => ({ range: priceRangeOf(bot, base) }),
  run: (bot, base: string, range: Range) =>
    changeSetting(bot, {
      kind: `priceRange/${base}`,
      choice: range,
      send: (requested, requestId) =>
        configureMartingaleStopPriceRange(
          bot.id,
          base,
          { stop_scaling_price: requested.top, stop_scaling_price_bottom: requested.bottom },
          requestId,
        ),
      isAlreadyApplied: (latest, requested) => isSameRange(priceRangeOf(latest, base), requested),
      done: $st('word_saved'),
    }),
});
