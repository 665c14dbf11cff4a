/*
 * Shows one side of a hedge in one of two forms, depending on whether `leg` is set. Without it,
 * the whole card is a button with a hint about rising or falling prices; with it, the card sums up
 * range, count, investment and leverage above two buttons. It keeps no state: taps go to the
 * callbacks, and the form passes the changed `leg` back in.
 */
import Plus from 'lucide-react-native/icons/plus';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { type HedgeSide, hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { ParamsList } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import type { HedgeLeg } from './hedgeRequest';

interface Props {
  side: HedgeSide;
  /**
   * Undefined until the user has set up this side, and again after its removal. With an empty
   * `invest`, the investment row gets that empty text, so the leverage isn't shown either.
   */
  leg?: HedgeLeg;
  /** Error text of the grid's settings. */
  problem?: string;
  symbol: ExchangeSymbol;
  /**
   * Called both to add a missing grid and to edit an existing one, so it must work without a
   * `leg`.
   */
  onOpen: () => void;
  onRemove: () => void;
}

/** Card of one grid of a hedge, or a button to add it. */
export const LegCard = ({ side, leg, problem, symbol, onOpen, onRemove }: Props) => {
  // All hooks must stay above the early return: `leg` can appear or vanish between renders of the
  // same card, and React needs the same hooks in the same order each time.
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const name = st(hedgeSideNames[side]);
  if (!leg)
    return (
      <TouchableOpacity role="button" onPress={onOpen} style={[style.card, style.empty]}>
        <Plus size={20} color={accent} />
        <View style={style.texts}>
          <Text style={style.name}>{name}</Text>
          <Text style={style.note}>
            {st(side === 'long' ? 'futures_grid_for_rising' : 'futures_grid_for_falling')}
          </Text>
        </View>
      </TouchableOpacity>
    );
  const price = (value: string) => num(value, priceFormat(symbol));
  return (
    <View style={style.card}>
      <Text style={style.name}>{name}</Text>
      <ParamsList
        data={[
          {
            title: st('bot_grid_confirm_range'),
            value: `${price(leg.range.bottom)} – ${price(leg.range.top)} ${symbol.quoteDisplay}`,
          },
          { title: st('bot_grid_confirm_count'), value: leg.range.row },
          {
            title: st('bot_grid_confirm_invest'),
            value:
              leg.invest &&
              `${num(leg.invest, { precision: 8, coin: symbol.quoteDisplay })} · ${leg.leverage}x`,
          },
        ]}
      />
      <FieldProblem text={problem} />
      <View style={style.buttons}>
        <VButton text={st('hedge_grid_leg_edit')} onPress={onOpen} style={style.button} />
        <VButton text={st('hedge_grid_leg_remove')} onPress={onRemove} style={style.button} />
      </View>
    </View>
  );
};

/**
 * `empty` is applied after `card`, so it keeps the border and padding and only adds the row
 * layout.
 */
const styles = createStyles((t) => ({
  card: { padding: 16, borderRadius: corner.card, borderWidth: 1, borderColor: t.divider },
  empty: { minHeight: 80, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 4 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  note: { ...font.label, color: t.secondary },
  buttons: { flexDirection: 'row', gap: 8, marginTop: 8 },
  button: { flex: 1 },
}));
