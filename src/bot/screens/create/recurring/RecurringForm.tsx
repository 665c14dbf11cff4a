import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { botData } from '@/bot/card/botState';
import type { BotFormProps } from '@/bot/create/BotKind';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { enteredAmountOf } from '@/bot/create/seed';
import { isPositive } from '@/bot/isPositive';
import { purchaseIntervals } from '@/bot/orders/intervals';
import {
  getRecurringRequest,
  minPurchase,
  minSharedPurchase,
  type PlanSettings,
  type RecurringForm as Purchase,
} from '@/bot/orders/recurringPurchase';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { type CoinShare, sharesAfterChange, sharesByWeight } from '@/bot/rebalance/shares';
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
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { toOptionalText, toRecordList } from '@/network/answer/fields';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { DCATradingStartTimeSheet } from './DCATradingStartTimeSheet';
import { recurringSummary } from './recurringSummary';

type Draft = Omit<Purchase, 'symbol' | 'coins' | 'own'> & {
  coins: readonly CoinShare[];
  /** Settings of single coins that differ from the plan, with the keys of the pairs. */
  own: NonNullable<Purchase['own']>;
};

/** Fields that stay when the user selects another pair. `own` has the pairs of its prices. */
const choices = [
  'interval',
  'startTime',
  'coins',
  'own',
  'isStaking',
] as const satisfies readonly (keyof Draft)[];

const maxCoins = 10;

/** Initial values, taken from the copied plan if there is one. */
const draftOf = ({ symbol: { quote }, seed }: BotFormProps): Draft => {
  const data = seed ? botData(seed.order) : {};
  const plans = toRecordList(data.coins);
  // In plans with a single coin, the settings of the coin are directly in `data`.
  const [plan = data] = plans;
  const volumes = plans.map(({ per_volume: volume }) => toOptionalText(volume) ?? '0');
  const total = volumes.reduce((sum, volume) => sum.plus(volume), new SafeDecimal(0));
  const shares = isPositive(total) ? sharesByWeight(volumes) : [];
  const coins = plans.map(({ base }, i) => ({ key: `${String(base)}/${quote}`, percent: shares[i] ?? '' }));
  // In seconds, daily by default. The first coin's interval becomes that of the plan, and different ones are kept in `own`.
  const interval = toOptionalText(plan.interval) ?? '86400';
  const own = plans.map((coin, i) => {
    const coinInterval = toOptionalText(coin.interval);
    const terms = {
      ...(coinInterval && coinInterval !== interval && { interval: coinInterval }),
      priceLimit: numberFieldValue(coin.price_limit),
    };
    return [coins[i]?.key, terms] as const;
  });
  return {
    amount: enteredAmountOf(seed, quote),
    interval,
    own: Object.fromEntries(own),
    priceLimit: numberFieldValue(plan.price_limit),
    coins: coins.length ? coins : sharesAfterChange([`BTC/${quote}`, `ETH/${quote}`], []),
    isStaking: data.staking !== false,
  };
};

interface CoinProps {
  pairKey: string;
  terms: PlanSettings;
  onChange: (part: PlanSettings) => void;
}

/** Interval and price limit of one of several coins. */
const CoinTerms = ({ pairKey, terms: { interval = '', priceLimit = '' }, onChange }: CoinProps) => {
  const st = useStr();
  const symbol = useSymbolWithDefault(pairKey);
  const withCoin = (title: string) => `${symbol.baseDisplay} · ${title}`;
  return (
    <View style={{ gap: 8 }}>
      <IntervalRow
        title={withCoin(st('recurring_every'))}
        intervals={purchaseIntervals}
        value={interval}
        onChange={(newInterval) => onChange({ interval: newInterval })}
      />
      <PriceInput
        symbol={symbol}
        label={withCoin(st('recurring_price_limit'))}
        value={priceLimit}
        onTextChanged={(text) => onChange({ priceLimit: text })}
      />
    </View>
  );
};

/** Form for recurring purchases of one or several coins. */
export default function RecurringForm(props: BotFormProps) {
  const { kind, symbol, funds, start } = props;
  const st = useStr();
  const style = useStyle(styles);
  const hasSeveralCoins = kind.isBasket;
  const [draft, setDraft] = useFormDraft(choices, () => draftOf(props));
  const change = (changes: Partial<Draft>) => setDraft((last) => ({ ...last, ...changes }));
  const { amount, interval, priceLimit, coins, own, startTime, isStaking = true } = draft;
  const { year_minute } = useDateFormatter();
  const changeOwn = (key: string, changes: PlanSettings) =>
    change({ own: { ...own, [key]: { ...own[key], ...changes } } });

  const precision = moneyDecimals(symbol);
  const { data: minAmountPerCoin } = useQuery(minPurchase(symbol));
  const percents = hasSeveralCoins ? coins.map(({ percent }) => percent) : [];
  const minAmount = minAmountPerCoin && minSharedPurchase(minAmountPerCoin, percents, precision);
  const investmentLimits = { min: minAmount, coin: symbol.quoteDisplay, precision };
  // A plan that starts later needs its money only then.
  const available = startTime === undefined ? funds?.quote : undefined;
  // After the first attempt to create the bot, empty fields are marked as errors.
  const [isPressed, setPressed] = useState(false);
  const create = () => {
    setPressed(true);
    return start({
      typed: draft,
      pairs: hasSeveralCoins ? coins.flatMap(({ key }) => SymbolDataProvider.getSymbol(key) ?? []) : [symbol],
      now: () => ({ availableNow: available }),
      // Receives the draft and the values of `now`.
      build: ({ availableNow, ...plan }) => {
        const request = getRecurringRequest({
          ...plan,
          symbol,
          coins: hasSeveralCoins ? plan.coins : undefined,
        });
        checkInvest(plan.amount, { ...investmentLimits, available: availableNow });
        return { gridProParam: request };
      },
      summary: (request) => recurringSummary(request, { amount, precision }),
    });
  };
  const chooseStart = () =>
    showQuestion<number | undefined>(presentInSheet(), ({ answer }) => (
      <DCATradingStartTimeSheet startTime={startTime} onChoose={(time) => answer(time)()} />
    )).subscribe((time) => change({ startTime: time }));
  return (
    <FormFrame onPress={create}>
      {hasSeveralCoins && (
        <SRChangeCoinsView
          coins={coins}
          onChange={(next) => change({ coins: next })}
          quote={symbol.quote}
          minCount={1}
          maxCount={maxCoins}
          isPressed={isPressed}
        />
      )}
      <IntervalRow
        title={st('recurring_every')}
        intervals={purchaseIntervals}
        value={interval}
        // Resets the individual intervals of all coins.
        onChange={(newInterval) =>
          change({
            interval: newInterval,
            own: Object.fromEntries(
              Object.entries(own).map(([key, terms]) => [key, { priceLimit: terms?.priceLimit }]),
            ),
          })
        }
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
        problem={investProblem(amount, { ...investmentLimits, available, isPressed })}
      />
      {hasSeveralCoins && (
        <SwitchRow
          title={st('recurring_staking')}
          value={isStaking}
          onChange={(isOn) => change({ isStaking: isOn })}
        />
      )}
      {hasSeveralCoins ? (
        <AdvancedSettings isSet={coins.some(({ key }) => own[key]?.interval || own[key]?.priceLimit)}>
          {coins.map(({ key }) => (
            <CoinTerms
              key={key}
              pairKey={key}
              terms={{ interval, ...own[key] }}
              onChange={(changes) => changeOwn(key, changes)}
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
