import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type CardFields, useFGOrderConfig } from '@/bot/futuresGrid/preview/cardFields';
import { useBusy } from '@/component/change/busy';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { SheetFrame } from '@/component/sheet/SheetFrame';

const fields = {
  startPrice: 'card_field_start_price',
  liqPrice: 'card_field_liquidation',
  liqPriceOffsets: 'card_field_liquidation_distance',
  extraMargin: 'grid_futures_dynamic_margin',
  avgPrice: 'card_field_average',
  breakevenPoint: 'card_field_breakeven',
  TPOrSL: 'card_field_stops',
  triggeredAddOrReduce: 'card_field_triggers',
  triggeredPaused: 'card_field_pauses',
  totalArbitrages: 'card_field_trades',
  note: 'card_field_note',
} as const satisfies Record<keyof CardFields, string>;
const names = Object.keys(fields) as (keyof CardFields)[];

/** Which figures the cards of futures grids show, on all devices of the user. */
const CardFieldsSheet = ({ onDone }: { onDone: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { config, updateConfig } = useFGOrderConfig();
  const isBusy = useBusy('bot/cards');
  return (
    <SheetFrame title={st('card_fields_title')} onClose={onDone}>
      {names.map((name) => (
        <View key={name} style={style.row}>
          <Text style={style.name}>{st(fields[name])}</Text>
          <VelkorSwitch
            aria-label={st(fields[name])}
            value={config[name]}
            disabled={isBusy}
            onValueChange={(isShown) => void updateConfig({ ...config, [name]: isShown })}
          />
        </View>
      ))}
    </SheetFrame>
  );
};
export default CardFieldsSheet;

const styles = createStyles((t) => ({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  name: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: t.accent },
}));
