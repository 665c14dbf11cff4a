import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { maxSafetyOrders } from '@/bot/martingale/fields';
import { type VolumeScaleRow, riskLevels, safetyOrderRows } from '@/bot/martingale/safetyOrders';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { LeverageSlider } from '@/component/slider/sliders';
import { toNumberOrZero } from '@/network/answer/fields';

interface Orders {
  /** Number of safety orders: those that the bot adds to its first order as the price moves against it. */
  safetyOrders: string;
  /** Size of each order in relation to the previous one. */
  volumeScale: string;
}

/** Table of volume scales, each with the maximum number of safety orders that the user's investment allows at this scale. */
const VolumeScaleListView = ({
  safetyOrderByVolInfos: rows,
}: {
  safetyOrderByVolInfos: readonly VolumeScaleRow[];
}) => {
  const style = useStyle(styles);
  const st = useStr();
  return (
    <View>
      <View style={style.row}>
        <Text style={[style.cell, style.text]}>{st('martingale_order_volume_scale')}</Text>
        <Text style={[style.cell, style.text]}>{st('martingale_volume_scale_pick_safety_orders')}</Text>
      </View>
      {rows.map(({ volumeScale, maxSafeOrder }) => (
        <View key={volumeScale} style={style.row}>
          <Text style={style.cell}>{volumeScale}</Text>
          <Text style={style.cell}>{maxSafeOrder}</Text>
        </View>
      ))}
    </View>
  );
};

interface SheetProps {
  value: Orders;
  /** Rows of the first table. Empty if the investment is too small or unknown. */
  volumeScaleRows: readonly VolumeScaleRow[];
  onDone: (orders: Orders) => void;
}

/**
 * Sheet with both settings and two tables. The first one shows how many safety orders the investment allows. The second one shows
 * how much each number of safety orders leaves for the first order, and the risk.
 */
const SafetyOrdersSheet = ({ value, volumeScaleRows, onDone }: SheetProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const [orders, setOrders] = useState(value);
  const count = toNumberOrZero(orders.safetyOrders);
  // `maxSafetyOrders` is the limit for any investment.
  const riskRows = safetyOrderRows(orders.volumeScale, maxSafetyOrders);
  return (
    <SheetFrame
      title={st('martingale_safety_orders')}
      actions={[{ text: st('trade_enter'), onPress: () => onDone(orders) }]}
    >
      <View style={style.fields}>
        <Text style={style.text}>{st('martingale_safety_orders_text')}</Text>
        <Text style={style.count}>{st('martingale_orders_count', { count })}</Text>
        <LeverageSlider
          value={count}
          minValue={0}
          maxValue={maxSafetyOrders}
          trackBallCount={3}
          onValueChange={(newCount) => setOrders({ ...orders, safetyOrders: String(newCount) })}
        />
        <TradeInputV2
          label={st('martingale_order_volume_scale')}
          value={orders.volumeScale}
          onTextChanged={(volumeScale) => setOrders({ ...orders, volumeScale })}
          precision={2}
          maxValue={10}
          suffix="×"
        />
        {volumeScaleRows.length > 0 && <VolumeScaleListView safetyOrderByVolInfos={volumeScaleRows} />}
        <View>
          <View style={style.row}>
            <Text style={[style.cell, style.text]}>{st('martingale_safety_orders')}</Text>
            <Text style={[style.cell, style.text]}>{st('martingale_initial_buy')}</Text>
            <Text style={[style.cell, style.text]}>{st('martingale_utilization_of_funds')}</Text>
          </View>
          {riskRows.map(({ safetyOrders, initialBuy, riskLevel }) => (
            <View
              key={safetyOrders}
              style={[style.row, safetyOrders === orders.safetyOrders && style.chosen]}
            >
              <Text style={style.cell}>{safetyOrders}</Text>
              <Text style={style.cell}>{initialBuy}</Text>
              <Text style={style.cell}>{st(riskLevels[riskLevel])}</Text>
            </View>
          ))}
        </View>
      </View>
    </SheetFrame>
  );
};

interface Props {
  value: Orders;
  onChange: (orders: Orders) => void;
  /** Returns the maximum number of safety orders by volume scale for the current investment. Called when the sheet opens. */
  getVolumeScaleRows?: () => readonly VolumeScaleRow[];
}

/** Row with the number and growth of a martingale bot's safety orders. Opens a sheet that changes them. */
export const SafetyOrders = ({ value, onChange, getVolumeScaleRows }: Props) => {
  const st = useStr();
  const num = useNum();
  const { safetyOrders, volumeScale } = value;
  const open = () =>
    showQuestion<Orders>(presentInSheet(), ({ answer }) => (
      <SafetyOrdersSheet value={value} volumeScaleRows={getVolumeScaleRows?.() ?? []} onDone={answer} />
    )).subscribe(onChange);
  return (
    <ChoiceRow
      title={st('martingale_safety_orders')}
      value={
        safetyOrders &&
        st('martingale_orders_growing', {
          count: num(safetyOrders, { precision: 0 }),
          // The request uses the same default.
          scale: num(volumeScale || 2, { precision: 2 }),
        })
      }
      onPress={open}
    />
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 16 },
  text: { ...font.label, color: t.secondary },
  count: { ...font.title, fontWeight: '600', color: t.accent, textAlign: 'center' },
  row: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 8, borderRadius: corner.control },
  chosen: { backgroundColor: t.fill },
  cell: {
    flex: 1,
    textAlign: 'center',
    ...font.body,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
