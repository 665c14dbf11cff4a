import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { hasNeverStarted } from '@/bot/card/botState';
import { unknownText } from '@/bot/card/figureTexts';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { ruleOf, usesSavedShares } from '@/bot/rebalance/rule';
import { ruleRows } from '@/bot/screens/create/rebalance/basketSummary';
import { coinName } from '@/market/pair/coinName';
import { basketStops } from './stopRows';
import { toParameterRows } from './toParameterRows';

/**
 * Prices that start the bot. It can wait until one of its coins has reached a price, `condition`. Until then, all these prices are
 * listed, and afterwards only that of the coin that has started the bot, which has a `triggerTime`.
 */
const startPrices = (bot: BotOf<'smart_rebalance'>): ParameterRow[] =>
  bot.exchangeSROrder.coins
    .filter(({ condition, triggerTime }) => condition > 0 && (triggerTime || hasNeverStarted(bot)))
    .map(({ base, condition, triggerTime }) => ({
      about: 'trigger',
      title: triggerTime
        ? `${coinName(base)} (${$st('sr_trigger_by_this_coin')})`
        : `${coinName(base)} · ${$st('bot_grid_confirm_trigger')}`,
      value: $num(condition, { coin: coinName(bot.quote) }),
    }));

/**
 * Parameters on the detail page of a bot that holds several coins ("basket"), and trades them to restore their shares of its value.
 * `action` is the key of the menu item that changes the parameter.
 */
export const basketParameters = (bot: BotOf<'smart_rebalance'>): ParameterRow[] => {
  const basket = bot.exchangeSROrder;
  // The confirmation of a new bot uses `ruleRows`, too. `toParameterRows` adapts its rows, and removes those without a value.
  const rules = toParameterRows(bot, { rows: ruleRows(ruleOf(basket)) });
  const isRuleKnown = !basket.rebalanceEnabled || basket.rebalanceParam !== undefined;
  return [
    {
      about: 'invested',
      title: $st('bot_grid_confirm_invest'),
      value: $num(basket.totalInvest, { precision: 8, coin: coinName(bot.quote) }),
      action: 'add',
    },
    {
      title: $st('word_coins'),
      value: heldCoins(basket)
        .map(({ base, percent }) => {
          // Some bots determine the shares by a ranking of the coins, so the saved ones are meaningless.
          if (!usesSavedShares(basket)) return coinName(base);
          const share = $num(percent, { style: 'percent', precision: 1, rounding: 'half_up' });
          return `${coinName(base)} ${share}`;
        })
        .join(', '),
      action: 'basket',
    },
    ...startPrices(bot),
    ...rules.map((row) => ({ ...row, value: isRuleKnown ? row.value : unknownText, action: 'rule' })),
    ...basketStops(bot),
  ];
};
