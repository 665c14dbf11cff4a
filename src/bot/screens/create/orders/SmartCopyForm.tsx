import { useState } from 'react';
import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFormProps } from '@/bot/create/BotKind';
import { invalidFormError } from '@/bot/invalidFormError';
import type { CopySignal } from '@/bot/orders/copySignals';
import { isSignalShareUnchanged } from '@/bot/orders/signalShare';
import { smartCopyRequest, stopDecimals } from '@/bot/orders/smartCopy';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { useMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import { useMaxInvestment } from '@/bot/orderSize/useMaxInvestment';
import { checkNewStops } from '@/bot/rebalance/stopPercent';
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
import { useAvailableLeverage } from '@/bot/screens/create/components/useAvailableLeverage';
import { useGridLeverageSheetRef as useLeverageSheet } from '@/bot/screens/create/components/useGridLeverageSheetRef';
import { isolatedName } from '@/community/people/isolatedName';
import { useFormDraft } from '@/component/form/FormScope';
import { LinkButton } from '@/component/form/LinkButton';
import { PageLoading } from '@/component/loading/PageLoading';
import { pairText } from '@/market/pair/coinName';
import { choices, draftOf, type SmartCopyDraft } from './smartCopyDraft';
import { smartCopySummary } from './smartCopySummary';
import { useOfferedSignals } from './useOfferedSignals';

/** The form, once signals are loaded. A "signal" is a whole strategy, of an expert or the user, not a single advice to trade. */
const SmartCopy = (props: BotFormProps & { signals: readonly [CopySignal, ...CopySignal[]] }) => {
  const { kind, symbol, funds, start, signals, params } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const [draft, setDraft] = useFormDraft(choices, () => draftOf(props));
  const change = (changes: Partial<SmartCopyDraft>) => setDraft((last) => ({ ...last, ...changes }));
  const { amount, takeProfit, stopLoss } = draft;
  // If the requested signal is unavailable, no other one is selected silently.
  const signal = draft.signalId ? signals.find(({ id }) => id === draft.signalId) : signals[0];
  const chosenLeverage = draft.leverage ?? signal?.leverage?.usual ?? 1;
  const leverage = useAvailableLeverage(chosenLeverage, symbol.symbol, signal?.leverage?.max);
  const chooseLeverage = useLeverageSheet({
    leverage,
    symbol: symbol.symbol,
    extraMaxLeverage: signal?.leverage?.max,
    onChange: (newLeverage) => change({ leverage: newLeverage }),
  });
  const precision = investmentDecimals(symbol);
  const { minInvestment } = useMinInvestment(
    kind.type,
    // Independent of the entered amount, as each change would cause a new request.
    { base: symbol.base, quote: symbol.quote, amount: '0' },
    precision,
  );
  const maxInvestment = useMaxInvestment({
    // Only signals for futures have a maximum.
    symbol: signal?.leverage ? symbol.symbol : undefined,
    leverage,
    // Value of the position that each unit of the investment opens.
    positionPerUnit: leverage,
    precision,
  });
  const [isSubmitted, setSubmitted] = useState(false);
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
    setSubmitted(true);
    // Checks the form, opens the confirmation sheet (`summary`), and creates the bot with the request from `build`.
    return start({
      typed: { ...draft, leverage, signal },
      // Identifies a retry. Only the id of the signal, as its record can change in the meantime.
      dedupeKey: { ...draft, signal: signal?.id },
      // Added to the values of the form each time they are checked, as the balance can change.
      now: () => ({ available: funds?.quote }),
      build: ({ available, signal: confirmedSignal, ...copy }) => {
        if (!confirmedSignal) throw invalidFormError(noSignal);
        checkInvest(copy.amount, { ...investmentLimits, available });
        const problem = checkNewStops({ takeProfit: copy.takeProfit, stopLoss: copy.stopLoss });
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
        // The user must not pay a higher profit share than the one in the form.
        (_request, { signal: confirmedSignal }) =>
          !confirmedSignal || isSignalShareUnchanged(symbol, confirmedSignal),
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
          <ReplacedChoice chosen={`${chosenLeverage}x`} applied={`${leverage}x`} />
        </>
      )}
      <CheckedInvestField
        value={amount}
        onChange={(text) => change({ amount: text })}
        {...investmentLimits}
        available={funds?.quote}
        isSubmitted={isSubmitted}
      />
      <SwitchRow
        title={st('copy_compound')}
        value={draft.isCompounding}
        onChange={(isCompounding) => change({ isCompounding })}
      />
      <AdvancedSettings isSet={Boolean(takeProfit || stopLoss)}>
        <PercentStops
          symbol={symbol}
          invest={amount}
          value={draft}
          onChange={change}
          precision={stopDecimals}
          leverage={leverage}
        />
      </AdvancedSettings>
    </FormFrame>
  );
};

/** Form for bots that follow a signal. If the pair has none, or loading fails, a message is shown instead. */
export default function SmartCopyForm(props: BotFormProps) {
  const { symbol, seed, onPick } = props;
  const st = useStr();
  const { signals, failedQuery } = useOfferedSignals(symbol, seed?.order);
  if (failedQuery)
    return (
      <BotUnAvailablePage
        desc={st('smart_copy_failed')}
        enterText={st('common_try_again')}
        onEnterPress={() => void failedQuery.refetch()}
      />
    );
  if (!signals) return <PageLoading />;
  const [firstSignal, ...otherSignals] = signals;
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
