/*
 * Draws one favourite with three controls: a checkbox area with the pair's name, a button to the
 * top, and a drag handle. The row keeps no state of its own: the selection comes in as a prop, and
 * taps go back to the editor through callbacks. Dragging has no callback here, as
 * `Sortable.Handle` works with the grid around the row, which reports the new order to the editor.
 * The catalogue is asked only for the name, so a pair it doesn't have can still be selected, moved
 * and removed.
 */
import ArrowUpToLine from 'lucide-react-native/icons/arrow-up-to-line';
import GripVertical from 'lucide-react-native/icons/grip-vertical';
import { Text, View } from 'react-native';
import Sortable from 'react-native-sortables';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { handleStyle } from '@/component/list/dragHandle';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { SymbolName } from '@/market/views/pair/SymbolName';
import { columns } from './columns';
import { Radio } from './Radio';

interface Props {
  /** Key of the pair. */
  pairKey: string;
  selected: boolean;
  /**
   * Disables the button to the top and dims its arrow, as the move would change nothing.
   */
  isFirst: boolean;
  onSelect: () => void;
  onTop: () => void;
}

/** Row of a favourite that can be selected, moved to the top, and dragged. */
export const FavouriteRow = ({ pairKey, selected, isFirst, onSelect, onTop }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondarySub, secondary } = useTheme();
  // Undefined if the pair was delisted.
  const symbol = useSymbolInfo(pairKey);
  return (
    <View style={style.row}>
      <TouchableOpacity role="checkbox" aria-checked={selected} onPress={onSelect} style={style.pair}>
        <Radio active={selected} />
        {symbol ? <SymbolName symbol={symbol} /> : <Text style={style.unknown}>{pairKey}</Text>}
      </TouchableOpacity>
      <TouchableOpacity
        aria-label={st('fav_edit_top', { pair: symbol ? displayNameOf(symbol) : pairKey })}
        disabled={isFirst}
        onPress={onTop}
        style={columns.top}
      >
        <ArrowUpToLine size={20} color={isFirst ? secondarySub : accent} />
      </TouchableOpacity>
      <Sortable.Handle style={[columns.drag, handleStyle]}>
        <GripVertical size={20} color={secondary} />
      </Sortable.Handle>
    </View>
  );
};

/**
 * The background keeps other rows from showing through this one while it is dragged over them.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    paddingStart: 16,
    backgroundColor: t.bg,
  },
  pair: { flex: 1, minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12 },
  unknown: { ...font.body, color: t.secondary },
}));
