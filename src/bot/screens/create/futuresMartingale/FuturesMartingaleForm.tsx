import { useState } from 'react';
import { View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { isPositive } from '@/bot/isPositive';
import { checkMTGFuturesPriceScale } from '@/bot/martingale/futuresChecks';
import { useMTGFuturesAI } from '@/bot/martingale/suggestions';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { CheckedInvestField } from '@/bot/screens/create/components/InvestField';
import { liquidationRow } from '@/bot/screens/create/components/liquidationRow';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { useOpenStopLoss } from '@/bot/screens/create/components/stopLossRequest';
import { useApproximatePrice } from '@/bot/screens/create/components/useApproximatePrice';
import { useAvailableLeverage } from '@/bot/screens/create/components/useAvailableLeverage';
import { useGridLeverageSheetRef as useLeverageSheet } from '@/bot/screens/create/components/useGridLeverageSheetRef';
import {
  MartingaleSuggestions,
  selectSuggestion,
} from '@/bot/screens/create/martingale/MartingaleSuggestions';
import { StepFields } from '@/bot/screens/create/martingale/StepFields';
import { useFormDraft } from '@/component/form/FormScope';
import { useEffectOnce } from '@/component/hooks/timing';
import { PageLoading } from '@/component/loading/PageLoading';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { latestPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { reportRemovedSettings } from './checkTexts';
import {
  choices,
  draftOf,
  type FuturesDraft,
  futuresMartingaleOf,
  removeUnfitSettings,
} from './futuresDraft';
import { FuturesMartingaleAdvanced } from './FuturesMartingaleAdvanced';
import { futuresMartingaleBot, settingsProblem, withSufficientBalance } from './futuresMartingaleBot';
import { previewOrders } from './previewOrders';
import { useFuturesMartingaleEstimates } from './useFuturesMartingaleEstimates';

// A futures martingale opens a leveraged position, and increases it each time the price moves against it by a step.
//
// `draft` has the values of the form. Together with the selected suggestion and the available leverage, it becomes `bot`, the
// settings of the new bot.

const trends = [GridFuturesTrend.long, GridFuturesTrend.short] as const;

const FuturesMartingaleFields = ({ price, ...props }: BotFormProps & { price: string }) => {
  const { symbol, funds, params, start } = props;
  const st = useStr();
  const isSignedIn = useIsLogin();
  // Settings of a copied bot that don't fit the current price are removed, and shown to the user.
  const [initial] = useState(() => removeUnfitSettings(draftOf(props), props, price));
  useEffectOnce(() => reportRemovedSettings(initial.removedSettings));
  const [draft, setDraft] = useFormDraft(choices, () => initial.draft);
  const updateDraft = (changes: Partial<FuturesDraft>) => setDraft((last) => ({ ...last, ...changes }));

  // The user either selects one of the server's suggestions (`draft.isProposed`), or enters the settings.
  const { info: suggestions = [], loading, error, refetch } = useMTGFuturesAI(symbol, draft.trend);
  const suggestion = selectSuggestion(suggestions, draft.riskType);
  const selectedSettings = futuresMartingaleOf(draft, symbol, suggestion);
  // The pair may not offer the selected leverage. `ReplacedChoice` below then shows what replaces it.
  const leverage = useAvailableLeverage(Number(selectedSettings.leverage), symbol.symbol);
  const bot = { ...selectedSettings, leverage };
  const estimates = useFuturesMartingaleEstimates(bot, price);
  const { minInvestment, maxInvestment, liquidation, isEstimating, feeRate } = estimates;
  const chooseLeverage = useLeverageSheet({
    leverage,
    symbol: symbol.symbol,
    onChange: (selection) => updateDraft({ leverage: selection }),
  });

  const [isSubmitted, setSubmitted] = useState(false);
  // Error of any field except the investment, whose field shows its own.
  const problem = isSubmitted ? settingsProblem(bot, { currentPrice: price, feeRate }) : undefined;
  const setStopLoss = useOpenStopLoss();
  const create = () => {
    setSubmitted(true);
    return start({
      ...futuresMartingaleBot(bot, { draft, suggestion, funds, estimates }),
      // Lets the confirmation open the field for the stop-loss, which the form hides for suggestions.
      setStopLoss: draft.isProposed ? undefined : setStopLoss,
    });
  };
  const preview = () => {
    const invest = isPositive(bot.invest) ? bot.invest : (minInvestment ?? '0');
    return previewOrders(withSufficientBalance(bot, { invest, currentPrice: latestPrice(symbol) ?? '' }));
  };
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
        precision={investmentDecimals(symbol)}
        // The margin is paid from the same balance.
        available={
          funds &&
          SafeDecimal.max(0, new SafeDecimal(funds.quote).minus(new SafeDecimal(draft.extraMargin))).toFixed()
        }
        min={minInvestment}
        max={maxInvestment}
        isSubmitted={isSubmitted}
      />
      <View>
        <ChoiceRow title={st('bot_leverage_title')} value={`${leverage}x`} onPress={chooseLeverage} />
        <ReplacedChoice chosen={`${selectedSettings.leverage}x`} applied={`${leverage}x`} />
        <ParamsList data={[liquidationRow(liquidation, isEstimating)]} />
        {isSignedIn && !isWaiting && (
          <LinkRow role="button" text={st('martingale_preview')} onPress={preview} />
        )}
      </View>
      <FuturesMartingaleAdvanced {...{ draft, symbol }} change={updateDraft} />
    </FormFrame>
  );
};

/** Form for a new futures martingale. */
export default function FuturesMartingaleForm(props: BotFormProps) {
  const price = useApproximatePrice(props.symbol);
  // The settings of a copied bot are checked against the price.
  if (props.seed && !price) return <PageLoading />;
  return <FuturesMartingaleFields {...props} price={price} />;
}
