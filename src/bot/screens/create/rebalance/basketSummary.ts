import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import type { Summary } from '@/bot/create/summary';
import { isPositive } from '@/bot/isPositive';
import { intervalText } from '@/bot/orders/intervals';
import { type RebalanceRule, ruleOf } from '@/bot/rebalance/rule';
import { SmartRebalanceMode, SRMomentumSubtype } from '@/bot/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinName } from '@/market/pair/coinName';
import { priceFormat } from '@/market/pair/priceFormat';
import { toOptionalText, toRecordList } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

const percent = (fraction: Numeric) => $num(fraction, { style: 'percent', precision: 2 });

/**
 * Describes when a basket bot, which holds several coins, trades them to restore their shares. Momentum rules instead give new
 * shares to the coins, by how much each has risen. Rows without a value are hidden.
 */
export const ruleRows = (rule: RebalanceRule): Summary['rows'] => {
  const rules = {
    none: $st('rebalance_mode_none'),
    threshold: $st('rebalance_rule_threshold', { percent: percent(rule.threshold) }),
    periodic: $st('rebalance_rule_periodic', { period: intervalText(Number(rule.period)) }),
    momentum: $st('rebalance_mode_momentum'),
  };
  const isMomentum = rule.mode === SmartRebalanceMode.momentum;
  // Momentum rules apply after a period, or once the bot has reached a return. With `isForProfit`, they need both.
  const hasMomentumPeriod = isMomentum && rule.momentum === SRMomentumSubtype.momentum_periodic;
  const needsReturn = isMomentum && (!hasMomentumPeriod || rule.isForProfit);
  return [
    { title: $st('rebalance_when'), value: rules[rule.mode] },
    {
      title: $st('rebalance_period'),
      value: hasMomentumPeriod ? intervalText(Number(rule.momentumPeriod)) : undefined,
    },
    { title: $st('rebalance_ror'), value: needsReturn ? percent(rule.ror) : undefined },
    {
      title: $st('rebalance_by_rank'),
      value: isMomentum
        ? rule.ranks.map((sharePercent) => percent(new SafeDecimal(sharePercent).div(100))).join(', ')
        : undefined,
    },
  ];
};

/** Summary of a basket bot for the confirmation. */
export const basketSummary = ({ smartRebalance: fields = {} }: OrderRequest): Summary => {
  const optionalPercent = (fraction: unknown) => {
    const text = toOptionalText(fraction);
    return text === undefined ? undefined : percent(text);
  };
  const quote = String(fields.quote);
  const coin = coinName(quote);
  // `…_percent` fields of the request are fractions. The stop-loss is negative there, but displayed as a positive value.
  const loss = toOptionalText(fields.stop_loss_percent);
  const rule = ruleOf({
    rebalanceEnabled: fields.rebalance_enabled === true,
    rebalanceTriggerType: toOptionalText(fields.rebalance_trigger_type),
    rebalanceParam: toOptionalText(fields.rebalance_param),
  });
  const coins = toRecordList(fields.portfolio);
  // Each coin has its own slippage limit, or all have "0" for none.
  const slippages = coins
    .map(({ slippage }) => toOptionalText(slippage) ?? '0')
    .toSorted((a, b) => Number(a) - Number(b));
  const [lowest = '0', highest = '0'] = [slippages[0], slippages.at(-1)];
  const slippageRange = lowest === highest ? [lowest] : [lowest, highest];
  return {
    rows: [
      {
        about: 'invested',
        title: $st('bot_grid_confirm_invest'),
        value: $num(toOptionalText(fields.investment) ?? '', { precision: 8, coin }),
      },
      // `condition` is the start price of a coin, `percent` its share as a fraction.
      ...coins.map(({ base, percent: share, condition }) => {
        const pair = SymbolDataProvider.getSymbol(`${String(base)}/${quote}`);
        const price = toOptionalText(condition);
        return {
          title: coinName(String(base)),
          value: price
            ? $st('rebalance_share_from', {
                share: percent(toOptionalText(share) ?? 0),
                price: $num(price, { ...priceFormat(pair), coin }),
              })
            : optionalPercent(share),
        };
      }),
      ...ruleRows(rule),
      { title: $st('trade_take_profit'), value: optionalPercent(fields.stop_profit_percent) },
      { title: $st('trade_stop_loss'), value: loss && percent(new SafeDecimal(loss).abs()) },
      {
        title: $st('trading_bot_advanced_slippage_control'),
        value: isPositive(highest) ? slippageRange.map(percent).join(' – ') : $st('fm_staking_disabled'),
      },
    ],
    notes: loss === undefined ? [$st('bot_grid_confirm_no_stop')] : [],
  };
};
