/*
 * Shows the chosen price limits in a form row and opens a sheet to edit them. The sheet edits its
 * own copy of the limits, so typing there leaves the form unchanged until one of its two buttons
 * answers. That answer goes through `onDone` to the subscription of `showQuestion`, and from there
 * to `onChange` as a complete pair. Limits are texts throughout, and an empty text means that a
 * limit isn't set.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { MTGFuturesTradeRange } from '@/bot/martingale/futuresChecks';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { latestPrice } from '@/market/ticker/latestPrice';
import { PriceInput } from '@/market/views/pair/pairInputs';

/** Limits with their names in the request: `stopScalingPrice` is the upper one. */
interface Range {
  stopScalingPrice: string;
  stopScalingPriceBottom: string;
}

interface Props {
  value: Range;
  onChange: (range: Range) => void;
  symbol: ExchangeSymbol;
  trend: string;
}

/**
 * Answer of the button that removes the range. Both limits are emptied together, so no single
 * limit stays behind.
 */
const noRange: Range = { stopScalingPrice: '', stopScalingPriceBottom: '' };

const TradeRangeSheet = ({
  value,
  symbol,
  trend,
  onDone,
}: Omit<Props, 'onChange'> & { onDone: (range: Range) => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Limits that aren't set start with default values.
  const [range, setRange] = useState(() => {
    // Runs only for the first render of the sheet. Later changes of the market price therefore
    // don't overwrite what the user has typed.
    const { top, bottom } = MTGFuturesTradeRange({
      currentPrice: latestPrice(symbol),
      top: value.stopScalingPrice,
      bottom: value.stopScalingPriceBottom,
      trend,
      precision: symbol.precision,
    });
    return { stopScalingPrice: top ?? '', stopScalingPriceBottom: bottom ?? '' };
  });
  const { stopScalingPrice: top, stopScalingPriceBottom: bottom } = range;
  // Compared as numbers, because as texts "90" would be greater than "100". Equal limits are
  // invalid too: 100 and 100 block the confirming button, 90 and 100 don't. If one limit is empty
  // there is nothing to compare, so a range with a single limit can be confirmed.
  const isInvalid = top !== '' && bottom !== '' && Number(bottom) >= Number(top);
  return (
    <SheetFrame
      title={st('bot.mtg.futures.trade.range.desc.title')}
      actions={[
        { text: st('martingale_range_none'), onPress: () => onDone(noRange) },
        { text: st('trade_enter'), disabled: isInvalid, onPress: () => onDone(range) },
      ]}
    >
      <View style={style.fields}>
        <Text style={style.text}>{st('martingale_range_text')}</Text>
        <PriceInput
          symbol={symbol}
          label={st('bot_card_low')}
          value={bottom}
          onTextChanged={(text) => setRange({ ...range, stopScalingPriceBottom: text })}
          isError={isInvalid}
        />
        <PriceInput
          symbol={symbol}
          label={st('bot_card_high')}
          value={top}
          onTextChanged={(text) => setRange({ ...range, stopScalingPrice: text })}
          isError={isInvalid}
        />
        {isInvalid && <FieldProblem text={st('trade_bottom_need_lower_than_high')} />}
      </View>
    </SheetFrame>
  );
};

/** Price range in which a futures martingale starts rounds. */
export const TradeRange = ({ onChange, ...props }: Props) => {
  const st = useStr();
  const num = useNum();
  const { value, symbol } = props;
  const { stopScalingPrice: top, stopScalingPriceBottom: bottom } = value;
  // The dashes replace a limit that is missing while the other is set: an upper limit of 100 alone
  // is shown as "-- - 100". Without both, the row gets no value.
  const price = (text: string) => (text ? num(text, priceFormat(symbol)) : '--');
  const open = () =>
    showQuestion<Range>(presentInSheet(), ({ answer }) => (
      <TradeRangeSheet {...props} onDone={answer} />
    )).subscribe(onChange);
  return (
    <ChoiceRow
      title={st('bot.mtg.futures.trade.range.desc.title')}
      value={top || bottom ? `${price(bottom)} - ${price(top)}` : undefined}
      onPress={open}
    />
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 12 },
  text: { ...font.body, color: t.secondary },
}));
