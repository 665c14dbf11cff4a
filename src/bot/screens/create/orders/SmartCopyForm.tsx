import { useState } from 'react';
import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { botData } from '@/bot/card/botState';
import type { BotFormProps } from '@/bot/create/BotKind';
import { lossFieldValue, numberFieldValue, percentFieldValue } from '@/bot/create/formNumbers';
import { enteredAmountOf } from '@/bot/create/seed';
import { invalidFormError } from '@/bot/invalidFormError';
import {
  type CopySignal,
  copySignals,
  isSignalShareUnchanged,
  signalOfBot,
  signalShare,
} from '@/bot/orders/copySignals';
import { smartCopyRequest, stopDecimals } from '@/bot/orders/smartCopy';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { useMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import { useMaxInvestment } from '@/bot/orderSize/useMaxInvestment';
import { isFuturesCopy, leverageOfCopy } from '@/bot/read/portfolioRecord';
import { checkStopPercents } from '@/bot/rebalance/stopPercent';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { BotUnAvailablePage } from '@/bot/screens/create/components/BotUnAvailablePage';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { CheckedInvestField } from '@/bot/screens/create/components/InvestField';
import { checkInvest } from '@/bot/screens/create/components/investProblem';
import { OptionRow } from '@/bot/screens/create/components/OptionRow';
import { PercentStops } from '@/bot/screens/create/components/PercentStops';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';
import { useFittingLeverage } from '@/bot/screens/create/components/useFittingLeverage';
import { useGridLeverageSheetRef } from '@/bot/screens/create/components/useGridLeverageSheetRef';
import { isolatedName } from '@/community/people/isolatedName';
import { useFormDraft } from '@/component/form/FormScope';
import { LinkButton } from '@/component/form/LinkButton';
import { PageLoading } from '@/component/loading/PageLoading';
import { pairText } from '@/market/pair/coinName';
import { toBoolean, toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { smartCopySummary } from './smartCopySummary';

/** Rounds a stop to the decimals of its field, so that the request contains what is displayed. */
const roundToField = (percent: string) =>
  numberFieldValue(new SafeDecimal(percent).toDecimalPlaces(stopDecimals).toFixed());

const draftOf = ({ symbol, seed, params }: BotFormProps) => {
  const copy = seed?.order.exchangeSCOrder;
  const data = seed ? botData(seed.order) : {};
  const { strategy } = params.botParams ?? {};
  return {
    signalId: strategy?.id ?? toOptionalText(data.kol_signal_id) ?? '',
    amount: enteredAmountOf(seed, symbol.quote),
    // Undefined uses that of the signal.
    leverage: isFuturesCopy(copy) ? leverageOfCopy(copy) : undefined,
    isCompounding: strategy?.isCompounding ?? toBoolean(data.compound),
    takeProfit: roundToField(percentFieldValue(strategy?.takeProfit ?? data.profit_stop_ratio)),
    stopLoss: roundToField(lossFieldValue(strategy?.stopLoss ?? data.loss_stop_ratio)),
  };
};
type Draft = ReturnType<typeof draftOf>;

/** Fields that stay when the user selects another pair. */
const choices = [
  'signalId',
  'leverage',
  'isCompounding',
  'takeProfit',
  'stopLoss',
] as const satisfies readonly (keyof Draft)[];

const SmartCopy = (props: BotFormProps & { signals: readonly [CopySignal, ...CopySignal[]] }) => {
  const { kind, symbol, funds, start, signals, params } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const [draft, setDraft] = useFormDraft(choices, () => draftOf(props));
  const change = (changes: Partial<Draft>) => setDraft((last) => ({ ...last, ...changes }));
  const { amount, takeProfit, stopLoss } = draft;
  // If the requested signal is unavailable, no other one is selected silently.
  const signal = draft.signalId ? signals.find(({ id }) => id === draft.signalId) : signals[0];
  const wantedLeverage = draft.leverage ?? signal?.leverage?.usual ?? 1;
  const leverage = useFittingLeverage(wantedLeverage, symbol.symbol, signal?.leverage?.max);
  const chooseLeverage = useGridLeverageSheetRef({
    leverage,
    symbol: symbol.symbol,
    extraMaxLeverage: signal?.leverage?.max,
    onChange: (newLeverage) => change({ leverage: newLeverage }),
  });
  const precision = moneyDecimals(symbol);
  const { minInvestment } = useMinInvestment(
    kind.type,
    // Independent of the entered amount, as each change would cause a new request.
    { base: symbol.base, quote: symbol.quote, amount: '0' },
    precision,
  );
  const maxInvestment = useMaxInvestment({
    // Only signals for futures have a maximum.
    symbol: signal?.leverage ? symbol.symbol : '',
    leverage,
    // Value of the position that each unit of the investment opens.
    perUnit: leverage,
    precision,
  });
  const [isPressed, setPressed] = useState(false);
  const investmentLimits = {
    min: minInvestment,
    max: maxInvestment,
    coin: symbol.quoteDisplay,
    precision,
  };
  const noSignal = st('smart_copy_choose_signal', { pair: pairText(symbol) });
  const shareNote =
    signal?.share !== undefined && signal.share > 0
      ? st('smart_copy_share', {
          name: isolatedName(signal.expert) || st('bot_card_leader'),
          percent: num(signal.share, { style: 'percent', precision: 2 }),
        })
      : undefined;
  const create = () => {
    setPressed(true);
    return start({
      typed: { ...draft, leverage, signal },
      // Only the id of the signal, as its record can change before a retry.
      dedupeKey: { ...draft, signal: signal?.id },
      now: () => ({ available: funds?.quote }),
      build: ({ available, signal: confirmedSignal, ...copy }) => {
        if (!confirmedSignal) throw invalidFormError(noSignal);
        checkInvest(copy.amount, { ...investmentLimits, available });
        const problem = checkStopPercents({ takeProfit: copy.takeProfit, stopLoss: copy.stopLoss });
        if (problem !== undefined) throw invalidFormError(problem);
        return {
          gridProParam: smartCopyRequest({ ...copy, signal: confirmedSignal, pair: symbol }),
          // Links the bot to the strategy it was started from. A strategy and its signal have the same id.
          ...(confirmedSignal.id === params.botParams?.strategy?.id && {
            copyType: 'smartCopyStrategy',
            copyFrom: confirmedSignal.id,
          }),
        };
      },
      checks: [
        ({ signal: confirmedSignal }) => !confirmedSignal || isSignalShareUnchanged(symbol, confirmedSignal),
      ],
      summary: (request) => {
        const summary = smartCopySummary(request, { precision, coin: symbol.quoteDisplay });
        return {
          ...summary,
          notes: [...(summary.notes ?? []), ...(shareNote === undefined ? [] : [shareNote])],
        };
      },
    });
  };
  return (
    <FormFrame
      button={
        Number(amount) > 0
          ? st('copy_button_amount', { amount: num(amount, { precision, coin: symbol.quoteDisplay }) })
          : undefined
      }
      onPress={create}
    >
      <OptionRow
        title={st('smart_copy_choose_signal_title')}
        options={signals.map(({ id, name, expert, share = 0 }) => ({
          value: id,
          title: name,
          // The user's own signals have neither an expert nor a profit share.
          text: expert || st(share > 0 ? 'bot_card_leader' : 'smart_copy_own'),
        }))}
        value={signal?.id ?? ''}
        onChange={(signalId) => change({ signalId })}
      />
      <FieldProblem text={signal ? undefined : noSignal} />
      {shareNote !== undefined && <Text style={style.text}>{shareNote}</Text>}
      {!params.botParams?.strategy && (
        <LinkButton isSubtle text={st('smart_copy_experts')} onPress={() => navigate('StrategyAbout')} />
      )}
      {signal?.leverage && (
        <>
          <ChoiceRow title={st('bot_leverage_title')} value={`${leverage}x`} onPress={chooseLeverage} />
          <ReplacedChoice chosen={`${wantedLeverage}x`} fitting={`${leverage}x`} />
        </>
      )}
      <CheckedInvestField
        value={amount}
        onChange={(text) => change({ amount: text })}
        {...investmentLimits}
        available={funds?.quote}
        isPressed={isPressed}
      />
      <SwitchRow
        title={st('copy_compound')}
        value={draft.isCompounding}
        onChange={(isCompounding) => change({ isCompounding })}
      />
      <AdvancedSettings isSet={Boolean(takeProfit || stopLoss)}>
        <PercentStops
          symbol={symbol}
          value={draft}
          onChange={change}
          precision={stopDecimals}
          leverage={leverage}
        />
      </AdvancedSettings>
    </FormFrame>
  );
};

/** Form for bots that follow the signal of an expert. */
export default function SmartCopyForm(props: BotFormProps) {
  const { symbol, seed, onPick } = props;
  const st = useStr();
  const list = useQuery(copySignals(symbol));
  // Signal of the bot that the user copies. If the list omits it, it is added, with the leader's profit share from a request.
  const copiedSignal = seed && signalOfBot(seed.order);
  const isListed = copiedSignal === undefined || list.data?.some(({ id }) => id === copiedSignal.id);
  const isShareNeeded = Boolean(list.data && !isListed && copiedSignal.id);
  const share = useQuery({ ...signalShare(symbol, copiedSignal?.id ?? ''), enabled: isShareNeeded });
  const neededQueries = isShareNeeded ? [list, share] : [list];
  const failedQuery = neededQueries.find(({ data, error }) => !data && error);
  if (failedQuery)
    return (
      <BotUnAvailablePage
        desc={st('smart_copy_failed')}
        enterText={st('common_try_again')}
        onEnterPress={() => void failedQuery.refetch()}
      />
    );
  if (!list.data || (isShareNeeded && !share.data)) return <PageLoading />;
  const [firstSignal, ...otherSignals] = isListed
    ? list.data
    : [{ ...copiedSignal, ...share.data }, ...list.data];
  if (firstSignal) return <SmartCopy {...props} signals={[firstSignal, ...otherSignals]} />;
  return (
    <BotUnAvailablePage
      desc={st('smart_copy_none', { pair: pairText(symbol) })}
      enterText={onPick && st('drawer_leverage_select_symbol')}
      onEnterPress={onPick}
    />
  );
}

const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary },
}));
