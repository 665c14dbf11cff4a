import type { Ref } from 'react';
import { type TextInput, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Notes } from '@/bot/screens/components/Notes';
import { GridFuturesTPSLCloseOrderType } from '@/bot/terms';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import type { StopDraft, StopSide } from './stopDraft';

type Level = StopDraft['level'];
const { market: marketOrder, limit: limitOrder } = GridFuturesTPSLCloseOrderType;

interface MenuProps {
  type: Level['closesAt'];
  onChangeType: (type: Level['closesAt']) => void;
  tpslType: StopSide;
}

/** Selects a market or limit order for closing the position. */
export const StopTypeDropMenu = ({ type, onChangeType, tpslType }: MenuProps) => {
  const st = useStr();
  const isProfit = tpslType === 'tp';
  return (
    <SimpleDropDownSelector
      label={st('running_stop_close_type')}
      options={[
        {
          value: marketOrder,
          label: st(isProfit ? 'grid_futures_tp_stop_market' : 'grid_futures_sl_stop_market'),
        },
        {
          value: limitOrder,
          label: st(isProfit ? 'grid_futures_tp_stop_limit' : 'grid_futures_sl_stop_limit'),
        },
      ]}
      value={type}
      onSelect={onChangeType}
    />
  );
};

interface Props {
  /** The field for the trigger price. */
  ref?: Ref<TextInput>;
  side: StopSide;
  label: string;
  /** Distance to the current or trigger price, shown below the field. */
  distance?: string;
  level: Level;
  onChange: (level: Level) => void;
  precision: number;
  coin: string;
  /** Limit orders are available. */
  hasLimit: boolean;
}

/** Fields for the price that triggers the stop, the type of the closing order, and the price of a limit order. */
export const StopPrice = ({
  ref,
  side,
  label,
  distance,
  level,
  onChange,
  precision,
  coin,
  hasLimit,
}: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.fields}>
      <TradeInputV2
        ref={ref}
        label={label}
        value={level.value}
        // The limit price is the same as the trigger price until the user enters another one.
        onTextChanged={(value) =>
          onChange({ ...level, value, limit: level.isLimitEntered ? level.limit : value })
        }
        precision={precision}
        suffix={
          hasLimit && (
            <StopTypeDropMenu
              type={level.closesAt}
              onChangeType={(closesAt) => onChange({ ...level, closesAt, limit: level.limit || level.value })}
              tpslType={side}
            />
          )
        }
      />
      <Notes notes={[distance !== undefined && { text: distance }]} />
      {level.closesAt === limitOrder && (
        <TradeInputV2
          label={st('bot_card_limit')}
          value={level.limit}
          onTextChanged={(limitPrice) =>
            onChange({ ...level, limit: limitPrice, isLimitEntered: limitPrice !== '' })
          }
          precision={precision}
          suffix={coin}
        />
      )}
    </View>
  );
};

const styles = createStyles(() => ({ fields: { gap: 8 } }));
