import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { isAutoSettled } from '@/bot/change/money/autoSettlement';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import type { ArbitrageOrder } from '@/bot/read/arbitrageRecord';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { showAutoSettle } from '@/bot/screens/change/openers';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinName } from '@/market/pair/coinName';
import { priceFormat } from '@/market/pair/priceFormat';
import { toOptionalText } from '@/network/answer/fields';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// An arbitrage bot buys a coin and shorts its perpetual, its two legs: the price doesn't matter then, and the short position earns
// the funding rate. These functions list the settings on the bot's page. A row with an `action` opens the entry of the bot's menu
// with that key, which changes the setting.

const investmentRow = (amount: number, quote: string): ParameterRow => ({
  about: 'invested',
  title: $st('bot_grid_confirm_invest'),
  value: $num(amount, { precision: 8, coin: coinName(quote) }),
  action: 'add',
});

/**
 * Price at which the bot reduces both legs, as its perpetual gets too close to liquidation. The perpetual is short, so a rising price
 * reduces its margin. With a leverage of 4, the margin is a quarter of the position's value at the start, and the bot acts when only a
 * fifth is left, 1 / (leverage + 1).
 *
 * Example: one coin, shorted at 120, has a margin of 30. At 125, the loss is 5, and the remaining 25 are a fifth of the value.
 */
const nextReduction = ({ swapInitMargin, swapOpenPrice, leverage, swapPosition }: ArbitrageOrder) => {
  const size = new SafeDecimal(swapPosition).abs();
  if (size.isZero()) return undefined;
  const divisor = leverage + 1;
  // Solves this equation for the price: margin + (open price - price) * size = price * size / divisor.
  return new SafeDecimal(swapInitMargin)
    .times(divisor)
    .div(size)
    .plus(new SafeDecimal(swapOpenPrice).times(divisor))
    .div(divisor + 1);
};

/** Settings of an arbitrage bot. */
export const FSAOrderParams = (bot: BotOf<'fsa'>): ParameterRow[] => {
  const legs = bot.exchangeFSAOrder;
  const perpetual = SymbolDataProvider.getSymbol(legs.swapBase ?? bot.base, legs.swapQuote ?? bot.quote);
  // The bot buys at the spot price and sells at the futures price, so it starts with a loss if the futures price is lower. The user
  // sets the largest accepted loss: at -0.001, the futures price may be 0.1% lower. From 0, no loss is accepted.
  const minPriceDifference = new SafeDecimal(orNaN(toOptionalText(botData(bot).price_diff_limit)));
  return [
    investmentRow(legs.investment, bot.quote),
    { title: $st('bot_leverage_title'), value: `${$num(legs.leverage)}x` },
    // Only while the bot runs: afterwards, the server replaces the margin by the whole payout.
    ...(bot.isRunning
      ? [
          {
            title: $st('arbitrage_margin'),
            value: $num(legs.swapInitMargin, { precision: 8, coin: coinName(bot.quote) }),
            action: 'margin',
          },
        ]
      : []),
    {
      title: $st('arbitrage_loss'),
      value: minPriceDifference.lessThan(0)
        ? $num(minPriceDifference.abs(), { style: 'percent', precision: 2 })
        : '--',
    },
    // Published bots are shown without this price, as a copy starts at another one.
    ...(bot.isRunning && !bot.isPublished
      ? [
          {
            title: $st('arbitrage_next_reduction'),
            value: $num(nextReduction(legs), { ...priceFormat(perpetual), coin: coinName(bot.quote) }),
          },
        ]
      : []),
  ];
};

/** Settings of an arbitrage bot with a coin-margined perpetual. It earns coins, which it can keep or sell every day. */
export const CMFSAOrderParams = (bot: BotOf<'cm_fsa'>): ParameterRow[] => {
  // In this record, funding fees are the earned coins, and "realized" when these are sold.
  const legs = bot.exchangeCMFSAOrder;
  return [
    investmentRow(legs.investment, bot.quote),
    {
      title: $st('bot_card_funding'),
      value: $st(isAutoSettled(bot) ? 'arbitrage_settle_sold' : 'arbitrage_settle_kept'),
      onPress: () => showAutoSettle(bot),
    },
    // The leader's own amounts aren't settings of a copy.
    ...(bot.isPublished
      ? []
      : [
          {
            title: $st('arbitrage_fees_kept'),
            value: $num(new SafeDecimal(legs.totalFundingFee).minus(legs.realizedFundingFee), {
              precision: 8,
              coin: coinName(bot.base),
            }),
          },
          {
            title: $st('arbitrage_fees_sold'),
            value: $num(legs.realizedFundingFeeValue, { precision: 8, coin: coinName(bot.quote) }),
            action: 'payOut',
          },
        ]),
  ];
};
