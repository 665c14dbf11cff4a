import type { BotFormProps } from '@/bot/create/BotKind';
import { numberFieldValue, percentFieldValue } from '@/bot/create/formNumbers';
import { enteredAmountOf } from '@/bot/create/seed';
import { heldCoins } from '@/bot/read/heldCoins';
import type { SmartRebalanceOrder } from '@/bot/read/portfolioRecord';
import { coinSharesOf } from '@/bot/rebalance/compareEditInfo';
import type { Basket } from '@/bot/rebalance/request';
import { noRule, ruleOf } from '@/bot/rebalance/rule';
import { sharesAfterChange } from '@/bot/rebalance/shares';
import { getSlippageSettingsByCoins } from '@/bot/rebalance/slippage';
import { SlippageType, SmartRebalanceSubType } from '@/bot/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';

/** Form values of a new basket bot, which holds several coins and keeps their shares constant. */
export type BasketDraft = Omit<Basket, 'symbol' | 'subType' | 'recommendValue'>;

/**
 * The user's choices: all fields except the investment. If the response for a new bot is lost, the form clears the investment, so
 * that a second tap can't create another bot, and keeps these fields.
 */
export const choices = [
  'coins',
  'startPrices',
  'rule',
  'takeProfit',
  'stopLoss',
  'slippage',
] as const satisfies readonly (keyof BasketDraft)[];

const { double_coins, multi_coins } = SmartRebalanceSubType;
/** Minimum and maximum number of coins, and the default ones. */
const variants = {
  [double_coins]: { minCount: 2, maxCount: 2, coins: ['BTC', 'ETH'] },
  [multi_coins]: { minCount: 2, maxCount: 10, coins: ['BTC', 'ETH', 'SOL', 'BNB'] },
};

/** Limits and default coins of a kind. `key` ends with the subtype. */
export const variantOf = ({ key }: { key: string }) => {
  const subType = key.endsWith(double_coins) ? double_coins : multi_coins;
  return { subType, ...variants[subType] };
};

/** Settings of a copied basket bot, without its investment. */
const copiedSettings = (bot: SmartRebalanceOrder, quote: string): Partial<BasketDraft> => {
  const coins = heldCoins(bot);
  // `condition` is the price of a coin that starts the bot, or 0. The price must rise to it if `conditionDirection` is "1", and
  // fall if it is "-1".
  const coinsWithStartPrice = bot.isConditionAndNotTriggered
    ? coins.filter(({ condition }) => condition > 0)
    : [];
  const slippage = getSlippageSettingsByCoins(coins);
  return {
    coins: coinSharesOf(bot, quote),
    startPrices: Object.fromEntries(
      coinsWithStartPrice.map(({ base, condition, conditionDirection }) => [
        `${base}/${quote}`,
        { price: numberFieldValue(condition), direction: conditionDirection === '-1' ? '-1' : '1' },
      ]),
    ),
    rule: ruleOf(bot),
    // If the slippage limits of the copied bot are unknown, the form keeps its default: the recommended limits.
    ...(slippage && { slippage }),
    takeProfit: percentFieldValue(bot.stopProfitPercent),
    // Losses are negative in the record.
    stopLoss: percentFieldValue(-bot.stopLossPercent),
  };
};

/** Initial values of the form: the defaults, replaced by the settings of a copied bot (`seed`) if there is one. */
export const draftOf = ({ kind, symbol: { quote }, seed }: BotFormProps): BasketDraft => {
  const defaultKeys = variantOf(kind)
    .coins.map((base) => `${base}/${quote}`)
    .filter((key) => SymbolDataProvider.getSymbol(key));
  const bot = seed?.order.exchangeSROrder;
  return {
    // All coins get equal shares.
    coins: sharesAfterChange(defaultKeys, []),
    startPrices: {},
    rule: noRule,
    takeProfit: '',
    stopLoss: '',
    // The server ignores `min` and `max` here.
    slippage: { min: 0, max: 0, type: SlippageType.AI, enable: true },
    invest: enteredAmountOf(seed, quote),
    ...(bot && copiedSettings(bot, quote)),
  };
};
