/*
 * Lists the selected sources with their rank, followed by the offered ones that aren't selected
 * yet. The position in the `chosen` array is the priority, so moving, removing and adding all come
 * down to building a new array and passing it to `onChange`. Nothing is stored here: the rows only
 * change once the parent passes the new array back as `chosen`.
 */
import type { LucideIcon } from 'lucide-react-native';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import { Text, View } from 'react-native';
import { mask, useHiddenAmounts } from '@/base/currency/hiddenAmounts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { type NamedSource, sourceName } from '@/card/money/transferSources';
import type { AutoTransfer } from '@/card/terms';
import { useCardFigures } from '@/card/useCardFigures';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

type Sources = AutoTransfer['transfer_source_list'];

interface ActionProps {
  icon: LucideIcon;
  label: string;
  onPress: () => void;
}

/**
 * The button has only an icon, so the label is what a screen reader announces. It should contain
 * the name of the source, as the same icon appears in several rows.
 */
const Action = ({ icon: Icon, label, onPress }: ActionProps) => {
  const { accent } = useTheme();
  return (
    <TouchableOpacity aria-label={label} onPress={onPress} style={useStyle(styles).action}>
      <Icon size={20} color={accent} />
    </TouchableOpacity>
  );
};

interface Props {
  /**
   * The first entry has the highest priority. Each `product_id` may occur only once, as it serves
   * as the row key and removing an id drops every entry that has it.
   */
  chosen: Sources;
  /** All possible sources. Undefined while loading. */
  offered?: readonly NamedSource[];
  onChange: (chosen: Sources) => void;
}

/** Sources of automatic transfers in order of priority. At least one is required. */
export const SourceOrder = ({ chosen, offered, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { formatAmount } = useCardFigures();
  const isHidden = useHiddenAmounts();
  // Undefined while the sources are loading, or if a selected source is no longer offered. The row
  // then leaves out the balance, even if amounts are hidden, instead of showing a mask for an
  // unknown figure.
  const freeOf = (id: string) => {
    const source = offered?.find(({ product_id }) => product_id === id);
    return source && (isHidden ? mask : formatAmount(source.free, source.coin));
  };
  // Keeps the order in which the sources are offered. While they are loading, only the selected
  // ones are listed.
  const otherSources = offered?.filter(
    ({ product_id }) => !chosen.some((source) => source.product_id === product_id),
  );
  // Returns a new array, so `moveUp` can splice into it without changing the prop.
  const sourcesWithout = (id: string) => chosen.filter(({ product_id }) => product_id !== id);

  /** `priority`: index among the selected sources. Undefined for sources that can be added. */
  const rowOf = (source: Sources[number], priority?: number) => {
    const { product_id, product_name } = source;
    const name = sourceName(source, st);
    const free = freeOf(product_id);
    const moveUp = () => {
      const newSources = sourcesWithout(product_id);
      // Removing the source doesn't shift the entries before it, so the target index stays valid.
      // With A, B, C and C at index 2, A and B remain, and inserting at 1 gives A, C, B. Index 0
      // must not get here: -1 counts from the end and would move A behind B.
      newSources.splice((priority ?? 0) - 1, 0, source);
      onChange(newSources);
    };
    // Priority 0 is the first selected source, so the checks compare with undefined instead of
    // testing for truthiness. The first row can't move up, and the last remaining source can't be
    // removed. Adding appends at the lowest priority and copies only id and name, so that the
    // balance of the offered source doesn't end up in the selection.
    return (
      <View key={product_id} role="listitem" style={style.row}>
        <View style={[style.priority, priority === undefined && style.none]}>
          {priority !== undefined && <Text style={style.number}>{priority + 1}</Text>}
        </View>
        <View style={style.texts}>
          <Text style={[style.name, priority === undefined && style.quiet]}>{name}</Text>
          {free !== undefined && <Text style={style.free}>{free}</Text>}
        </View>
        {priority !== undefined && priority > 0 && (
          <Action icon={ArrowUp} label={st('card_auto_earlier', { name })} onPress={moveUp} />
        )}
        {priority !== undefined && chosen.length > 1 && (
          <Action
            icon={X}
            label={st('card_auto_remove', { name })}
            onPress={() => onChange(sourcesWithout(product_id))}
          />
        )}
        {priority === undefined && (
          <Action
            icon={Plus}
            label={st('card_auto_add', { name })}
            onPress={() => onChange([...chosen, { product_id, product_name }])}
          />
        )}
      </View>
    );
  };

  // The second list must not pass its index on, as `rowOf` would take it for a priority and show
  // the sources as selected.
  return (
    <View role="list" aria-label={st('card_auto_sources')}>
      {chosen.map((source, priority) => rowOf(source, priority))}
      {otherSources?.map((source) => rowOf(source))}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center' },
  priority: {
    width: 24,
    height: 24,
    marginEnd: 12,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.accent,
  },
  none: {
    backgroundColor: 'transparent',
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: t.secondarySub,
  },
  number: { ...font.label, fontWeight: '600', color: t.bg, fontVariant: ['tabular-nums'] },
  texts: { flex: 1 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  quiet: { fontWeight: '400', color: t.secondary },
  free: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  action: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
