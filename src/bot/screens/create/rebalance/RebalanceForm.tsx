/*
 * Renders the form that creates a basket bot and turns what was entered into a start request.
 * Coins, rule, investment, slippage, stops and start prices live in one draft; the fields get
 * parts of it and report back through `change`, which merges them into the latest draft. The pairs
 * derived from the coins feed the slippage query, the slippage row and the start prices, while the
 * coins with their shares decide the minimum investment. A press on the button hands the draft to
 * `start`, along with callbacks that supply the balance, build the request and summarize it.
 */
import { useState } from 'react';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { fractionOf } from '@/bot/create/formNumbers';
import { LocalStorageKeys, LocalStorageTool } from '@/bot/LocalStorageTool';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { useMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import { getRebalanceRequest } from '@/bot/rebalance/request';
import { type RebalanceRule, withRanksFor } from '@/bot/rebalance/rule';
import { areSharesComplete } from '@/bot/rebalance/shares';
import { recommendedSlippage } from '@/bot/rebalance/slippage';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { CheckedInvestField } from '@/bot/screens/create/components/InvestField';
import { checkInvest } from '@/bot/screens/create/components/investProblem';
import { PercentStops } from '@/bot/screens/create/components/PercentStops';
import { useFormDraft } from '@/component/form/FormScope';
import { useEffectOnce } from '@/component/hooks/timing';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useQuery } from '@/network/query/useQuery';
import { AvailableBalanceItem } from '@/wallet/views/AvailableBalanceItem';
import { type BasketDraft, choices, draftOf, variantOf } from './basketDraft';
import { basketSummary } from './basketSummary';
import { BotMultiCoinsInfoCard } from './BotMultiCoinsInfoCard';
import { RuleFields } from './RuleFields';
import { SlippageRow } from './SlippageRow';
import { SRChangeCoinsView } from './SRChangeCoinsView';
import { StartPricesRow } from './StartPricesRow';

const isRuleEnabledKey = LocalStorageKeys.SR_MULTI_MANUAL_REBALANCE_ENABLE;

/** Form for basket bots, which hold several coins and keep their shares constant by buying and selling ("rebalancing"). */
export default function RebalanceForm(props: BotFormProps) {
  const { kind, symbol, funds, seed, params, start } = props;
  const { subType, minCount: minCoins, maxCount } = variantOf(kind);
  const [draft, setDraft] = useFormDraft(choices, () => draftOf(props));
  // The updater function merges into the latest draft, so two changes before the next render both
  // survive. The merge is shallow: nested values such as `rule` or `startPrices` must be passed
  // whole.
  const change = (changes: Partial<BasketDraft>) => setDraft((last) => ({ ...last, ...changes }));
  const { coins, rule, invest, startPrices } = draft;

  // Only whether rebalancing was enabled is stored, not its mode: the form then starts with "threshold".
  useEffectOnce(() => {
    // A copied bot has its own rule.
    if (seed) return;
    // `changeRule` stores the flag as text, hence the comparison with 'true' below. Any other text
    // leaves the draft as it is.
    const subscription = LocalStorageTool.get(isRuleEnabledKey, 'false').subscribe({
      next: (text) => {
        if (text !== 'true') return;
        // A restored form can already have a mode.
        setDraft((last) =>
          last.rule.mode === 'none' ? { ...last, rule: { ...last.rule, mode: 'threshold' } } : last,
        );
      },
      // A failed read just leaves the rule as it is. Without this handler, RxJS would report the
      // failure as an unhandled error.
      error: () => {},
    });
    // A read that is still pending when the form closes must not change the draft afterwards.
    return () => subscription.unsubscribe();
  });
  const changeRule = (next: RebalanceRule) => {
    // Only changes from `RuleFields` come through here. Choosing "periodic" stores 'true', so the
    // next new form starts with "threshold"; choosing "none" stores 'false'. A change of the coins
    // also updates the rule, but through `change`, and leaves the flag alone.
    LocalStorageTool.set(isRuleEnabledKey, String(next.mode !== 'none'));
    change({ rule: next });
  };

  // A basket can also hold the quote coin itself, which has no pair.
  const pairs = coins.flatMap(({ key }) => SymbolDataProvider.getSymbol(key) ?? []);
  // Without any pair, for example when no coin is selected, there is nothing to ask for and the
  // query stays off.
  const { data: recommendValue } = useQuery({
    ...recommendedSlippage(
      pairs.map(({ base }) => base),
      symbol.quote,
    ),
    enabled: pairs.length > 0,
  });
  // Shares are text. Number('') is 0, so a coin whose share was cleared moves behind those with a
  // share when the start prices are sorted.
  const shareOf = (pair: ExchangeSymbol) => Number(coins.find(({ key }) => key === pair.symbol)?.percent);
  const precision = investmentDecimals(symbol);
  // The minimum depends on the portfolio, so one is passed only for two or more coins with
  // complete shares. While the user is still at 60 and 30, `undefined` is passed instead. The base
  // comes from the key rather than from `pairs`, which keeps the quote coin in the portfolio:
  // "USDT/USDT" gives "USDT".
  const { minInvestment } = useMinInvestment(
    ExchangeOrderType.SR,
    coins.length > 1 && areSharesComplete(coins.map(({ percent }) => percent))
      ? {
          quote: symbol.quote,
          // Independent of the entered investment, as each change would cause a new request.
          investment: '0',
          portfolio: coins.map(({ key, percent }) => ({
            base: key.split('/')[0],
            percent: fractionOf(percent),
          })),
        }
      : undefined,
    precision,
  );

  // Stays true after the first tap, so the fields show their errors from then on and update them
  // while the user corrects the values.
  const [isSubmitted, setSubmitted] = useState(false);
  // Shared by the investment field and the check in `build`, so that both apply the same limits.
  const investmentLimits = { min: minInvestment, coin: symbol.quoteDisplay, precision };
  const create = () => {
    setSubmitted(true);
    // `build` receives the values of `typed` and `now` in one object. `typed` stays as it was at the tap, `now` is called again
    // before each check.
    return start({
      typed: draft,
      pairs,
      now: () => ({ available: funds?.quote, recommendValue }),
      build: (basket) => {
        const request = getRebalanceRequest({ ...basket, symbol, subType });
        // Runs after the request was built, so an error thrown there comes first. The result is
        // not used: only a thrown error can keep the request from being returned.
        checkInvest(basket.invest, { ...investmentLimits, available: basket.available });
        return { smartRebalance: request };
      },
      summary: (request) => basketSummary(request),
    });
  };
  // When the coins change, their new list and the rule adapted by `withRanksFor` go into the draft
  // in one update. Otherwise a render could combine the new coins with ranks made for the old
  // number of coins.
  return (
    <FormFrame onPress={create}>
      {params.shareId && <BotMultiCoinsInfoCard shareId={params.shareId} />}
      <SRChangeCoinsView
        coins={coins}
        onChange={(next) => change({ coins: next, rule: withRanksFor(rule, next.length) })}
        quote={symbol.quote}
        minCount={minCoins}
        maxCount={maxCount}
        canKeepQuote
        // The predefined baskets have three or more coins.
        hasIndexes={maxCount > 2}
        isSubmitted={isSubmitted}
      />
      <RuleFields rule={rule} onChange={changeRule} count={coins.length} isSubmitted={isSubmitted} />
      <CheckedInvestField
        value={invest}
        onChange={(text) => change({ invest: text })}
        {...investmentLimits}
        available={funds?.quote}
        balanceRow={
          <AvailableBalanceItem
            symbol={symbol}
            from="smart_rebalance"
            available={funds?.quote}
            quoteDisplay={symbol.quoteDisplay}
          />
        }
        isSubmitted={isSubmitted}
      />
      <AdvancedSettings
        isSet={Boolean(draft.takeProfit || draft.stopLoss || coins.some(({ key }) => startPrices[key]))}
      >
        <SlippageRow
          settings={draft.slippage}
          onChange={(slippage) => change({ slippage })}
          recommendValue={recommendValue}
          symbols={pairs}
        />
        <PercentStops symbol={symbol} invest={invest} value={draft} onChange={change} />
        <StartPricesRow
          // Largest share first.
          pairs={pairs.toSorted((a, b) => shareOf(b) - shareOf(a))}
          prices={startPrices}
          onChange={(prices) => change({ startPrices: prices })}
        />
      </AdvancedSettings>
    </FormFrame>
  );
}
