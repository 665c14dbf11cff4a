import { type ComponentProps, useRef, useState } from 'react';
import { type TextInput, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { formatRequestNumber } from '@/bot/create/summary';
import { useFeeRate } from '@/bot/grid/gridQueries';
import { problemOf } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { checkMTGFuturesPriceScale } from '@/bot/martingale/futuresChecks';
import { futuresMartingaleTerms, getFuturesMartingaleRequest } from '@/bot/martingale/futuresRequest';
import { startImmediately } from '@/bot/martingale/signals';
import { useMTGFuturesAI } from '@/bot/martingale/suggestions';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { useMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import { useMaxInvestment } from '@/bot/orderSize/useMaxInvestment';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { CheckedInvestField } from '@/bot/screens/create/components/InvestField';
import { checkInvest } from '@/bot/screens/create/components/investProblem';
import { liquidationRow } from '@/bot/screens/create/components/liquidationRow';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { useOpenStopLoss, useStopLossRequest } from '@/bot/screens/create/components/stopLossRequest';
import { useApproximatePrice } from '@/bot/screens/create/components/useApproximatePrice';
import { useFittingLeverage } from '@/bot/screens/create/components/useFittingLeverage';
import { useGridLeverageSheetRef } from '@/bot/screens/create/components/useGridLeverageSheetRef';
import {
  MartingaleSuggestions,
  selectSuggestion,
} from '@/bot/screens/create/martingale/MartingaleSuggestions';
import { martingaleSummary } from '@/bot/screens/create/martingale/martingaleSummary';
import { SignalRow } from '@/bot/screens/create/martingale/SignalRow';
import { StepFields } from '@/bot/screens/create/martingale/StepFields';
import { useFormDraft } from '@/component/form/FormScope';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { useEffectOnce } from '@/component/hooks/timing';
import { PageLoading } from '@/component/loading/PageLoading';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { latestPrice } from '@/market/ticker/latestPrice';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { reportRemovedSettings } from './checkTexts';
import {
  choices,
  draftOf,
  type FuturesDraft,
  futuresMartingaleOf,
  removeUnfitSettings,
} from './futuresDraft';
import { previewOrders } from './previewOrders';
import { TradeRange } from './TradeRange';
import { useLiquidation } from './useLiquidation';

const trends = [GridFuturesTrend.long, GridFuturesTrend.short] as const;

const StopLossInput = (props: ComponentProps<typeof TradeInputV2>) => {
  const field = useRef<TextInput>(null);
  useStopLossRequest(() => field.current?.focus());
  return <TradeInputV2 ref={field} {...props} />;
};

const FuturesMartingaleFields = ({ price, ...props }: BotFormProps & { price: string }) => {
  const { symbol, funds, params, start } = props;
  const st = useStr();
  const num = useNum();
  const isSignedIn = useIsLogin();
  // Settings of a copied bot that don't fit the current price are removed, and shown to the user.
  const [{ misfits, fitting }] = useState(() => removeUnfitSettings(draftOf(props), props, price));
  useEffectOnce(() => reportRemovedSettings(misfits));
  const [draft, setDraft] = useFormDraft(choices, () => fitting);
  const updateDraft = (changes: Partial<FuturesDraft>) => setDraft((last) => ({ ...last, ...changes }));

  const { info: suggestions = [], loading, error, refetch } = useMTGFuturesAI(symbol, draft.trend);
  const suggestion = selectSuggestion(suggestions, draft.riskType);
  const wantedBot = futuresMartingaleOf(draft, symbol, suggestion);
  const leverage = useFittingLeverage(Number(wantedBot.leverage), symbol.symbol);
  const bot = { ...wantedBot, leverage };
  const precision = moneyDecimals(symbol);
  const isComplete = isPositive(bot.priceScale) && isPositive(bot.takeProfit);
  const { minInvestment } = useMinInvestment(
    ExchangeOrderType.futures_martingale,
    isComplete
      ? // These terms contain no amounts: `minInvest` and `available` are placeholders.
        futuresMartingaleTerms({ ...bot, currentPrice: price, minInvest: '', available: '' })
      : undefined,
    precision,
  );
  const maxInvestment = useMaxInvestment({ symbol: symbol.symbol, leverage, perUnit: leverage, precision });
  const chooseLeverage = useGridLeverageSheetRef({
    leverage,
    symbol: symbol.symbol,
    onChange: (selection) => updateDraft({ leverage: selection }),
  });

  /** Request data with exactly the required balance, for checks that should not depend on it. */
  const withExactBalance = (invest: string, currentPrice = price) => ({
    ...bot,
    currentPrice,
    invest,
    minInvest: '0',
    available: new SafeDecimal(invest).plus(bot.extraMargin ?? '').toFixed(),
  });
  const {
    liquidation,
    liquidationPrice,
    isLoading: isEstimating,
  } = useLiquidation(withExactBalance(bot.invest));

  const feeRate = useFeeRate(symbol);
  const [isPressed, setPressed] = useState(false);
  // Errors of all fields except the investment, which shows its own. The placeholder of 1 is always valid.
  const problem = isPressed
    ? problemOf(() => getFuturesMartingaleRequest({ ...withExactBalance('1'), feeRate }))
    : undefined;
  const setStopLoss = useOpenStopLoss();
  const create = () => {
    setPressed(true);
    return start({
      typed: bot,
      // Recommended settings can't have one.
      setStopLoss: draft.isProposed ? undefined : setStopLoss,
      // Suggested values change by themselves, so they don't identify a retry.
      dedupeKey: draft.isProposed
        ? {
            trend: draft.trend,
            invest: draft.invest,
            extraMargin: draft.extraMargin,
            leverage: draft.leverage,
            risk: suggestion?.riskType,
          }
        : // `start` adds the names of both coins. The record `symbol` can change, so that a retry wouldn't be recognised.
          { ...bot, symbol: undefined },
      now: () => ({
        currentPrice: latestPrice(symbol) ?? '',
        available: funds?.quote ?? Number.NaN,
        minInvest: minInvestment ?? '0',
        feeRate,
      }),
      build: (selection) => {
        checkInvest(selection.invest, { max: maxInvestment, coin: symbol.quoteDisplay, precision });
        return {
          gridProParam: getFuturesMartingaleRequest(selection),
          ...(draft.isProposed && { copyType: 'ai' }),
        };
      },
      summary: (request, { condition: trigger, currentPrice, lossStop: maxLoss }) => {
        const baseSummary = martingaleSummary(request, symbol);
        return {
          ...baseSummary,
          startsAt: isPositive(trigger) ? trigger : currentPrice,
          rows: [
            ...baseSummary.rows,
            {
              title: st('grid_futures_dynamic_margin'),
              value: formatRequestNumber(request.gridProParam?.extra_margin, {
                precision,
                coin: symbol.quoteDisplay,
              }),
            },
            { about: 'liquidation', title: st('futures_grid_liquidation'), value: liquidation },
          ],
          // The risk includes a missing stop-loss.
          notes: [],
          risk: {
            coin: symbol.baseDisplay,
            liquidation: [liquidationPrice],
            stopLoss: isPositive(maxLoss)
              ? { text: num(new SafeDecimal(maxLoss).div(100), { style: 'percent', precision: 2 }) }
              : undefined,
          },
        };
      },
    });
  };
  const preview = () =>
    previewOrders(
      withExactBalance(
        isPositive(bot.invest) ? bot.invest : (minInvestment ?? '0'),
        latestPrice(symbol) ?? '',
      ),
    );
  /** Formats a percentage of the investment as an amount. Undefined with extra margin, which can be part of the investment. */
  const amountOf = (percent: string) =>
    isPositive(percent) && isPositive(draft.invest) && !isPositive(draft.extraMargin)
      ? num(new SafeDecimal(draft.invest).times(percent).div(100), { precision, coin: symbol.quoteDisplay })
      : undefined;
  // `condition` is the trigger price, `stopScaling…` the price range in which the bot opens rounds. Both stops are percentages
  // of the investment.
  const { condition, stopScalingPrice, stopScalingPriceBottom, signal, profitStop, lossStop } = draft;
  const hasAdvancedSettings =
    [condition, stopScalingPrice, stopScalingPriceBottom, profitStop, lossStop].some(Boolean) ||
    signal.signal_type !== startImmediately.signal_type;
  const isWaiting = draft.isProposed && !suggestion;
  return (
    <FormFrame onPress={create} isWaiting={isWaiting || isEstimating || !funds}>
      {!params.disableTrend && (
        <SliderTopBar
          items={[{ title: st('bot_card_long') }, { title: st('bot_card_short') }]}
          index={trends.findIndex((trend) => trend === draft.trend)}
          // Prices that are valid for long aren't for short, and vice versa.
          onSelected={(index) =>
            updateDraft({
              trend: trends[index] ?? GridFuturesTrend.long,
              condition: '',
              stopScalingPrice: '',
              stopScalingPriceBottom: '',
            })
          }
        />
      )}
      <SliderTopBar
        items={[{ title: st('word_recommended') }, { title: st('martingale_way_steps') }]}
        index={draft.isProposed ? 0 : 1}
        onSelected={(index) => updateDraft({ isProposed: index === 0 })}
      />
      {draft.isProposed ? (
        <MartingaleSuggestions
          {...{ suggestions }}
          hasFailed={error !== null}
          isLoading={loading}
          chosen={suggestion}
          onChoose={(riskType) => updateDraft({ riskType })}
          onRetry={() => void refetch()}
        />
      ) : (
        <StepFields
          value={draft}
          onChange={updateDraft}
          symbol={symbol}
          canBeAmount
          // Without a step to check, this returns only the limits.
          limits={checkMTGFuturesPriceScale(draft.priceScaleType, '', symbol.precision)}
        />
      )}
      <FieldProblem text={problem} />
      <CheckedInvestField
        value={draft.invest}
        onChange={(invest) => updateDraft({ invest })}
        coin={symbol.quoteDisplay}
        precision={precision}
        // The margin is paid from the same balance.
        available={
          funds &&
          SafeDecimal.max(0, new SafeDecimal(funds.quote).minus(new SafeDecimal(draft.extraMargin))).toFixed()
        }
        min={minInvestment}
        max={maxInvestment}
        isPressed={isPressed}
      />
      <View>
        <ChoiceRow title={st('bot_leverage_title')} value={`${leverage}x`} onPress={chooseLeverage} />
        <ReplacedChoice chosen={`${wantedBot.leverage}x`} fitting={`${leverage}x`} />
        <ParamsList data={[liquidationRow(liquidation, isEstimating)]} />
        {isSignedIn && !isWaiting && (
          <LinkRow role="button" text={st('martingale_preview')} onPress={preview} />
        )}
      </View>
      <AdvancedSettings isSet={isPositive(draft.extraMargin) || (!draft.isProposed && hasAdvancedSettings)}>
        <TradeInputV2
          label={st('grid_futures_dynamic_margin')}
          value={draft.extraMargin}
          onTextChanged={(extraMargin) => updateDraft({ extraMargin })}
          precision={precision}
          suffix={symbol.quoteDisplay}
        />
        {!draft.isProposed && (
          <>
            <PriceInput
              symbol={symbol}
              label={st('trade_conditional')}
              value={condition}
              onTextChanged={(text) => updateDraft({ condition: text })}
            />
            <TradeInputV2
              label={st('martingale_whole_profit')}
              value={profitStop}
              onTextChanged={(text) => updateDraft({ profitStop: text })}
              precision={2}
              suffix="%"
              estimate={amountOf(profitStop)}
            />
            <StopLossInput
              label={st('martingale_whole_loss')}
              value={lossStop}
              onTextChanged={(text) => updateDraft({ lossStop: text })}
              precision={2}
              maxValue={100}
              suffix="%"
              estimate={amountOf(lossStop)}
            />
            <View>
              <TradeRange value={draft} onChange={updateDraft} symbol={symbol} trend={draft.trend} />
              <SignalRow
                value={signal}
                onChange={(selection) => updateDraft({ signal: selection })}
                canBeManual
              />
            </View>
          </>
        )}
      </AdvancedSettings>
    </FormFrame>
  );
};

/** Form for futures martingales, which increase a leveraged position in growing steps. */
export default function FuturesMartingaleForm(props: BotFormProps) {
  const price = useApproximatePrice(props.symbol);
  // The settings of a copied bot are checked against the price.
  if (props.seed && !price) return <PageLoading />;
  return <FuturesMartingaleFields {...props} price={price} />;
}
