import { useState } from 'react';
import { getOrderLastingTimeShortVersion } from '@/base/texts/lastingTime';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { isPositive } from '@/bot/isPositive';
import { partIntervals } from '@/bot/orders/intervals';
import { getSplitOrderRequest, partDecimals, partsOf, totalOfParts } from '@/bot/orders/splitOrder';
import { useMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { IntervalRow } from '@/bot/screens/create/components/IntervalRow';
import { CheckedInvestField } from '@/bot/screens/create/components/InvestField';
import { checkInvest } from '@/bot/screens/create/components/investProblem';
import { useFormDraft } from '@/component/form/FormScope';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { partedSummary } from './partedSummary';

const sides = ['buy', 'sell'] as const;

/** All fields except the amount of a part, which is in a coin of the pair. */
const fieldsKeptForOtherPairs = ['side', 'count', 'interval'] as const;

/** Form for large orders that are executed in equal parts, to limit their influence on the price. */
export default function TwapForm({ symbol, funds, seed, start }: BotFormProps) {
  const st = useStr();
  const num = useNum();
  const [draft, setDraft] = useFormDraft(fieldsKeptForOtherPairs, () =>
    partsOf(symbol, seed?.order.exchangeTWAPOrder),
  );
  const change = (changes: Partial<typeof draft>) => setDraft((last) => ({ ...last, ...changes }));
  // `amount` is that of each part, and `interval` the seconds between two parts.
  const { side, amount, count, interval } = draft;
  const isBuy = side === 'buy';
  const precision = partDecimals(symbol, side);
  const coin = isBuy ? symbol.quoteDisplay : symbol.baseDisplay;
  const available = isBuy ? funds?.quote : funds?.base;
  const partCount = new SafeDecimal(count);
  // Without a total amount, the server returns the minimum.
  const { minInvestment: minTotal } = useMinInvestment(
    ExchangeOrderType.twap,
    partCount.greaterThan(0)
      ? { base: symbol.base, quote: symbol.quote, side, interval, total_times: count, total_volume: '0' }
      : undefined,
    precision,
  );
  const perPart = (wholeAmount?: string) =>
    wholeAmount && partCount.greaterThan(0) ? new SafeDecimal(wholeAmount).div(partCount) : undefined;
  const partLimits = { coin, precision, min: perPart(minTotal) };
  const total = totalOfParts({ ...draft, symbol });

  const [isSubmitted, setSubmitted] = useState(false);
  const create = () => {
    setSubmitted(true);
    // Checks the form, asks for confirmation, and creates the bot.
    return start({
      typed: draft,
      // Receives `typed`. Throws the first error of the form.
      build: (order) => {
        // An unknown balance (`NaN`) isn't checked.
        const request = getSplitOrderRequest({ ...order, symbol, available: available ?? Number.NaN });
        // Checks the minimum amount of a part.
        checkInvest(order.amount, partLimits);
        // Despite its name, most kinds of bots send their settings in it.
        return { gridProParam: request };
      },
      summary: (request) => partedSummary(request, precision),
    });
  };
  const durationText = getOrderLastingTimeShortVersion({
    // With `false`, measures the time from `startTime` to `endTime` instead of the time until now.
    isRunning: false,
    startTime: 0,
    // From the first part to the last one.
    endTime: Number(interval) * 1000 * (partCount.toNumber() - 1),
    // Omits "Running for" before the duration.
    label: '',
  }).trim();
  const totalText = num(total, { precision, coin });
  return (
    <FormFrame
      button={
        total.greaterThan(0)
          ? st(isBuy ? 'twap_buy' : 'twap_sell', {
              amount: totalText,
              count: Math.floor(partCount.toNumber()),
            })
          : undefined
      }
      onPress={create}
      isWaiting={!funds}
    >
      <SliderTopBar
        items={[{ title: st('order_form_buy') }, { title: st('order_form_sell') }]}
        index={sides.indexOf(side)}
        onSelected={(index) => change({ side: sides[index], amount: '' })}
      />
      <TradeInputV2
        label={st('twap_count')}
        value={count}
        onTextChanged={(text) => change({ count: text })}
        precision={0}
        isError={isSubmitted && !isPositive(count)}
      />
      <IntervalRow
        title={st('recurring_interval')}
        intervals={partIntervals}
        value={interval}
        onChange={(newInterval) => change({ interval: newInterval })}
      />
      <CheckedInvestField
        label={st(isBuy ? 'twap_part_buy' : 'twap_part_sell')}
        value={amount}
        onChange={(text) => change({ amount: text })}
        {...partLimits}
        available={perPart(available)}
        isSubmitted={isSubmitted}
        paidFrom={{ balance: available, coin }}
      />
      <ParamsList
        data={[
          { title: st('twap_total'), value: total.greaterThan(0) ? totalText : undefined },
          {
            title: st('twap_lasts'),
            value: partCount.greaterThan(1) ? durationText : undefined,
          },
        ]}
      />
    </FormFrame>
  );
}
