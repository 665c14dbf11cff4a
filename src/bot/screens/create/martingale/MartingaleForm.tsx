import { useState } from 'react';
import { useIsLogin } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { useFeeRate } from '@/bot/grid/feeRate';
import { isPositive } from '@/bot/isPositive';
import { plannedOrders } from '@/bot/martingale/plannedOrders';
import { volumeScaleRowsFor } from '@/bot/martingale/safetyOrders';
import { marketSignals } from '@/bot/martingale/signals';
import { martingaleStepLimits } from '@/bot/martingale/spotForm';
import { useMartingaleAIInfo } from '@/bot/martingale/suggestions';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { CheckedInvestField } from '@/bot/screens/create/components/InvestField';
import { PercentField } from '@/bot/screens/create/components/PercentField';
import { usePriceAtRender } from '@/bot/screens/create/components/usePriceAtRender';
import { useFormDraft } from '@/component/form/FormScope';
import { useEffectOnce } from '@/component/hooks/timing';
import { LinkRow } from '@/component/row/LinkRow';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { latestPrice } from '@/market/ticker/latestPrice';
import { useQuery } from '@/network/query/useQuery';
import { draftOf } from './initialDraft';
import { MartingaleAdvanced } from './MartingaleAdvanced';
import { martingaleBot, settingsProblem } from './martingaleBot';
import { MartingaleDIYSetting } from './MartingaleDIYSetting';
import {
  fieldsKeptForOtherPairs,
  type MartingaleDraft,
  martingaleOf,
  type Variant,
  variantOf,
} from './martingaleDraft';
import { MartingaleSuggestions, selectSuggestion } from './MartingaleSuggestions';
import { MTGMultiChangeCoinsView } from './MTGMultiChangeCoinsView';
import { showPreview } from './preview';
import { StepFields } from './StepFields';
import { useMinInvestAt } from './useMinInvestAt';

/** Ways to define the bot's orders: as suggested, by the steps between their prices, or each one in a table. */
const tabTitles = {
  proposed: 'word_recommended',
  steps: 'martingale_way_steps',
  table: 'martingale_way_table',
} as const;

interface OrderFieldsProps {
  draft: MartingaleDraft;
  change: (changes: Partial<MartingaleDraft>) => void;
  variant: Variant;
  symbol: ExchangeSymbol;
}

/** Fields for the bot's orders, if the user defines them. */
const OrderFields = ({ draft, change, variant, symbol }: OrderFieldsProps) => {
  const st = useStr();
  const { isMulti, subType } = variant;
  const isSmart = subType === 'smart_trade';
  // For several coins, only the server knows the minimum investment.
  const canCalculateMaxOrders = !isMulti && isPositive(draft.invest);
  return (
    <>
      {draft.way === 'steps' && (
        <>
          <StepFields
            value={draft}
            onChange={change}
            symbol={symbol}
            canBeAmount={!isMulti && !isSmart}
            limits={martingaleStepLimits(subType, draft.priceScaleType, symbol.precision)}
            getVolumeScaleRows={
              // The maximum number of safety orders for each volume scale: the size of an order relative to the last one.
              canCalculateMaxOrders
                ? () => volumeScaleRowsFor(symbol, draft.invest, latestPrice(symbol) ?? '')
                : undefined
            }
          />
          {isSmart && (
            <PercentField
              label={st('martingale_step_trailing')}
              value={draft.priceScaleTrailing}
              onTextChanged={(priceScaleTrailing) => change({ priceScaleTrailing })}
            />
          )}
        </>
      )}
      {draft.way === 'table' && (
        <>
          <MartingaleDIYSetting rows={draft.table} onChange={(table) => change({ table })} />
          <PercentField
            label={st('martingale_take_profit')}
            value={draft.takeProfit}
            onTextChanged={(takeProfit) => change({ takeProfit })}
          />
        </>
      )}
      {isSmart && (
        <PercentField
          label={st('martingale_profit_trailing')}
          value={draft.takeProfitTrailing}
          onTextChanged={(takeProfitTrailing) => change({ takeProfitTrailing })}
        />
      )}
    </>
  );
};

/**
 * Form for a new martingale: a bot that buys a coin, buys more of it each time the price falls by a step ("safety orders"), and
 * sells all of it with a profit. Also for bots with several coins, and for smart trades, which wait until the price reverses.
 */
export default function MartingaleForm(props: BotFormProps) {
  // `seed`: the bot whose settings are copied, if any. `start` checks, confirms and creates the new bot.
  const { kind, symbol, funds, seed, start } = props;
  const st = useStr();
  const variant = variantOf(kind);
  const { isMulti, ways } = variant;
  const isSmart = variant.subType === 'smart_trade';
  const [draft, setDraft] = useFormDraft(fieldsKeptForOtherPairs, () => draftOf(props));
  const change = (changes: Partial<MartingaleDraft>) => setDraft((last) => ({ ...last, ...changes }));

  const pairs = isMulti ? draft.coins.flatMap((key) => SymbolDataProvider.getSymbol(key) ?? []) : [symbol];
  const { proposals: suggestions, isLoading, error, refetch } = useMartingaleAIInfo(pairs[0] ?? symbol);
  const suggestion = selectSuggestion(suggestions, draft.riskType);
  const { data: signals = [] } = useQuery({
    ...marketSignals(pairs.map(({ base, quote }) => `${base}_${quote}`)),
    enabled: useIsLogin() && !isSmart && pairs.length > 0,
  });

  const bot = martingaleOf(draft, { variant, pairs, suggestion });
  // For the displayed minimum, which shouldn't change with the market. It is checked again at the latest price.
  const initialPrice = usePriceAtRender(symbol);
  const precision = investmentDecimals(symbol);
  const minInvestAt = useMinInvestAt(bot, { isMulti, precision });

  const feeRate = useFeeRate(symbol);
  const [isSubmitted, setSubmitted] = useState(false);
  // Copies of bots with several coins can lack an investment: asks the user to enter it.
  useEffectOnce(() => {
    if (isMulti && seed && !draft.invest) toast(st('trading_order_invest_money_title'));
  });

  const hasTooFewCoins = isMulti && bot.coins.length < 2;
  const create = () => {
    setSubmitted(true);
    return start(
      martingaleBot(bot, {
        draft,
        suggestion,
        symbol,
        hasTooFewCoins,
        available: funds?.quote,
        feeRate,
        minInvestAt,
        signals,
      }),
    );
  };
  const preview = () => {
    // `condition` is the trigger price.
    const startPrice = bot.condition || latestPrice(symbol) || '';
    // Until the user has entered an investment, the preview shows the orders for the minimum.
    const invest = draft.invest || minInvestAt(startPrice) || '0';
    showPreview({ orders: plannedOrders({ ...bot, invest }, startPrice), symbol });
  };

  const isSuggestionMissing = draft.way === 'proposed' && !suggestion;
  return (
    <FormFrame onPress={create} isWaiting={isSuggestionMissing || !funds}>
      {isMulti && <MTGMultiChangeCoinsView pairs={pairs} onChange={(coins) => change({ coins })} />}
      {isSubmitted && hasTooFewCoins && <FieldProblem text={st('rebalance_few_coins')} />}
      <SliderTopBar
        items={ways.map((way) => ({ title: st(tabTitles[way]) }))}
        index={ways.indexOf(draft.way)}
        onSelected={(index) => change({ way: ways[index] })}
      />
      {draft.way === 'proposed' && (
        <MartingaleSuggestions
          {...{ suggestions, isLoading }}
          hasFailed={error !== null}
          chosen={suggestion}
          onChoose={(riskType) => change({ riskType })}
          onRetry={() => void refetch()}
        />
      )}
      <OrderFields {...{ draft, change, variant, symbol }} />
      {!hasTooFewCoins && <FieldProblem text={isSubmitted ? settingsProblem(bot, feeRate) : undefined} />}
      <CheckedInvestField
        value={draft.invest}
        onChange={(invest) => change({ invest })}
        coin={symbol.quoteDisplay}
        precision={precision}
        available={funds?.quote}
        min={minInvestAt(initialPrice)}
        isSubmitted={isSubmitted}
      />
      {!isMulti && !isSuggestionMissing && (
        <LinkRow role="button" text={st('martingale_preview')} onPress={preview} />
      )}
      {draft.way !== 'proposed' && (
        <MartingaleAdvanced {...{ draft, change, symbol, isMulti, isSmart, signals }} />
      )}
    </FormFrame>
  );
}
