import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';

/** Displayed prices, as decimal texts. */
export interface TypedRange {
  bottom: string;
  top: string;
  /** Number of price levels, including both limits. The app calls them "grids". */
  row: string;
}

/** Replaces the fields of a range that `newValues` contains. Empty texts replace nothing. */
export const mergeRange = (range: TypedRange, newValues: Partial<TypedRange> = {}): TypedRange => ({
  bottom: newValues.bottom || range.bottom,
  top: newValues.top || range.top,
  row: newValues.row || range.row,
});

interface Props {
  range: TypedRange;
  onChange: (range: TypedRange) => void;
  /** Decimals of the prices. */
  precision: number;
  coin: string;
}

/** Input fields for the price range and the number of price levels of a bot. */
export const RangeFields = ({ range, onChange, precision, coin }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.fields}>
      <View style={style.prices}>
        <TradeInputV2
          label={st('bot_card_low')}
          value={range.bottom}
          onTextChanged={(bottom) => onChange({ ...range, bottom })}
          precision={precision}
          suffix={coin}
          style={style.price}
        />
        <TradeInputV2
          label={st('bot_card_high')}
          value={range.top}
          onTextChanged={(top) => onChange({ ...range, top })}
          precision={precision}
          suffix={coin}
          style={style.price}
        />
      </View>
      <TradeInputV2
        label={st('running_range_row')}
        value={range.row}
        onTextChanged={(row) => onChange({ ...range, row })}
        precision={0}
      />
    </View>
  );
};

const styles = createStyles(() => ({
  // Leaves space for the label on the border of the next field.
  fields: { gap: 12 },
  prices: { flexDirection: 'row', gap: 8 },
  price: { flex: 1 },
}));
