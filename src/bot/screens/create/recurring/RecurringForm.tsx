/*
 * Collects the settings of recurring purchases, for one coin or a basket, and submits them. The
 * inputs read from one draft and write to it through `change`. On submit, `start` receives the
 * draft together with `build`, which turns it into a request and checks the investment against the
 * same limits that the amount field uses. In a basket, each coin can have its own interval and
 * price limit, which are stored by pair and take precedence over the shared interval.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFormProps } from '@/bot/create/BotKind';
import { isPositive } from '@/bot/isPositive';
import { purchaseIntervals } from '@/bot/orders/intervals';
import {
  getRecurringRequest,
  minPurchase,
  minSharedPurchase,
  type CoinSettings,
} from '@/bot/orders/recurringPurchase';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { IntervalRow } from '@/bot/screens/create/components/IntervalRow';
import { InvestField } from '@/bot/screens/create/components/InvestField';
import { checkInvest, investProblem } from '@/bot/screens/create/components/investProblem';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';
import { SRChangeCoinsView } from '@/bot/screens/create/rebalance/SRChangeCoinsView';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { useFormDraft } from '@/component/form/FormScope';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { CoinPlan } from './CoinPlan';
import { DCATradingStartTimeSheet } from './DCATradingStartTimeSheet';
import { draftOf, fieldsKeptForOtherPairs, type RecurringDraft } from './recurringDraft';
import { recurringSummary } from './recurringSummary';

/**
 * Upper limit for a basket. The lower one is 1, so a basket of a single coin is possible here.
 */
const maxCoins = 10;

/** Form for recurring purchases of one or several coins. */
export default function RecurringForm(props: BotFormProps) {
  const { kind, symbol, funds, start } = props;
  const st = useStr();
  const style = useStyle(styles);
  const hasSeveralCoins = kind.isBasket;
  const [draft, setDraft] = useFormDraft(fieldsKeptForOtherPairs, () => draftOf(props));
  // Merges into the latest draft rather than the one of this render, so that successive changes
  // don't undo each other.
  const change = (changes: Partial<RecurringDraft>) => setDraft((last) => ({ ...last, ...changes }));
  // The default of `isStaking` only affects the switch. The submitted draft keeps the field
  // undefined until the user changes it.
  const { amount, interval, priceLimit, coins, startTime, isStaking = true } = draft;
  // Interval and price limit of each coin, if there are several. The keys are pairs, such as "BTC/USDT".
  const { own: settingsByPair } = draft;
  const { year_minute } = useDateFormatter();
  // Merges on two levels: a new price limit for "BTC/USDT" keeps the interval of that coin, and
  // the settings of the other coins.
  const changeCoin = (key: string, changes: CoinSettings) =>
    change({ own: { ...settingsByPair, [key]: { ...settingsByPair[key], ...changes } } });
  /** Also resets the individual intervals of all coins. */
  const changeInterval = (newInterval: string) => {
    // Leaves out the `interval` key instead of setting it to undefined. Each coin's settings are
    // spread over the shared interval below, so an undefined value would override it and leave the
    // interval of the coin blank.
    const priceLimits = Object.entries(settingsByPair).map(([key, settings]) => [
      key,
      { priceLimit: settings?.priceLimit },
    ]);
    // Both fields change in one update, so no render combines the new shared interval with the old
    // individual ones.
    change({ interval: newInterval, own: Object.fromEntries(priceLimits) });
  };

  const precision = investmentDecimals(symbol);
  const { data: minAmountPerCoin } = useQuery(minPurchase(symbol));
  const percents = hasSeveralCoins ? coins.map(({ percent }) => percent) : [];
  // Depends on how the amount is split between the coins, so it must be calculated again when
  // their shares change. A single coin passes no shares. Undefined until the minimum per coin is
  // known.
  const minAmount = minAmountPerCoin && minSharedPurchase(minAmountPerCoin, percents, precision);
  // Shared by the field, its displayed problem and the check on submit, so that all three use the
  // same minimum and precision. The available balance is separate: the field always displays it,
  // but it limits the amount only if the plan starts now.
  const investmentLimits = { min: minAmount, coin: symbol.quoteDisplay, precision };
  // The first purchase must not exceed this balance. Undefined if the plan starts later, as it needs its money only then.
  const requiredBalance = startTime === undefined ? funds?.quote : undefined;
  const [isSubmitted, setSubmitted] = useState(false);
  const create = () => {
    // Comes before `start`, so that the form knows of the attempt even if `build` throws. It isn't
    // reset here, so the coin list and the amount field receive it from the first attempt on.
    setSubmitted(true);
    // Checks the form, asks for confirmation, and creates the bot.
    return start({
      typed: draft,
      pairs: hasSeveralCoins ? coins.flatMap(({ key }) => SymbolDataProvider.getSymbol(key) ?? []) : [symbol],
      // Receives `typed`. Throws the first error of the form.
      build: (plan) => {
        // Runs before the investment check, so an error thrown here is the one reported. `coins`
        // is explicitly undefined for a single coin and thereby replaces the value from the draft.
        const request = getRecurringRequest({
          ...plan,
          symbol,
          coins: hasSeveralCoins ? plan.coins : undefined,
        });
        // Uses the amount of the submitted plan. For a plan that starts later, `available` is
        // undefined, so the current balance isn't used.
        checkInvest(plan.amount, { ...investmentLimits, available: requiredBalance });
        return { gridProParam: request };
      },
      // The amount and precision come from the render in which the user submitted the form.
      summary: (request) => recurringSummary(request, { amount, precision }),
    });
  };
  // Emits undefined if the user chooses to start now, and nothing if the user closes the sheet.
  const chooseStart = () =>
    showQuestion<number | undefined>(presentInSheet(), ({ answer }) => (
      <DCATradingStartTimeSheet startTime={startTime} onChoose={answer} />
    )).subscribe((time) => change({ startTime: time }));
  // A basket has the coin list, the staking switch and a plan for each coin, whereas a single coin
  // has just one price limit. The advanced settings of a basket count as set if a coin that is
  // currently in the list has its own interval or price limit. Settings stored for a removed coin
  // are ignored there. Each plan displays the shared interval unless the coin has its own.
  return (
    <FormFrame onPress={create}>
      {hasSeveralCoins && (
        <SRChangeCoinsView
          coins={coins}
          onChange={(next) => change({ coins: next })}
          quote={symbol.quote}
          minCount={1}
          maxCount={maxCoins}
          isSubmitted={isSubmitted}
        />
      )}
      <IntervalRow
        title={st('recurring_every')}
        intervals={purchaseIntervals}
        value={interval}
        onChange={changeInterval}
      />
      <ChoiceRow
        title={st('recurring_first')}
        value={startTime === undefined ? st('recurring_start_now') : year_minute(startTime)}
        onPress={chooseStart}
      />
      <InvestField
        label={st('recurring_each')}
        value={amount}
        onChange={(text) => change({ amount: text })}
        {...investmentLimits}
        available={funds?.quote}
        problem={investProblem(amount, { ...investmentLimits, available: requiredBalance, isSubmitted })}
      />
      {hasSeveralCoins && (
        <SwitchRow
          title={st('recurring_staking')}
          value={isStaking}
          onChange={(isOn) => change({ isStaking: isOn })}
        />
      )}
      {hasSeveralCoins ? (
        <AdvancedSettings
          isSet={coins.some(({ key }) => settingsByPair[key]?.interval || settingsByPair[key]?.priceLimit)}
        >
          {coins.map(({ key }) => (
            <CoinPlan
              key={key}
              pairKey={key}
              settings={{ interval, ...settingsByPair[key] }}
              onChange={(changes) => changeCoin(key, changes)}
            />
          ))}
          <Text style={style.text}>{st('recurring_price_limit_text')}</Text>
        </AdvancedSettings>
      ) : (
        <AdvancedSettings isSet={isPositive(priceLimit)}>
          <PriceInput
            symbol={symbol}
            label={st('recurring_price_limit')}
            value={priceLimit}
            onTextChanged={(text) => change({ priceLimit: text })}
          />
          <Text style={style.text}>{st('recurring_price_limit_text')}</Text>
        </AdvancedSettings>
      )}
    </FormFrame>
  );
}

const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary },
}));
