/*
 * Renders a column of option cards that works in two modes. With a selection to show, it is a
 * radio group whose cards end in a round mark; without one, its cards are plain buttons that end
 * in an arrow. In both modes a tap reports the key of the option, and the caller owns the
 * selection.
 */
import type { LucideIcon } from 'lucide-react-native';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

/**
 * Key is the union of the allowed keys, so onChoose gets that union rather than any string.
 */
interface Option<Key extends string> {
  key: Key;
  title: string;
  text?: string;
  icon?: LucideIcon;
  /** Why the option is disabled. */
  problem?: string;
}

interface Props<Key extends string> {
  options: readonly Option<Key>[];
  /** The selected option, or null. If undefined, the options are buttons that open something. */
  chosen?: Key | null;
  /**
   * Not called for an option with a problem, since its card is disabled.
   */
  onChoose: (key: Key) => void;
  /** Accessible name of the group, if no title describes it. */
  'aria-label'?: string;
}

/** A vertical list of options with descriptions. */
export const Options = <Key extends string>({ options, chosen, onChoose, ...groupProps }: Props<Key>) => {
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  // Null and undefined differ here: null is a radio group with nothing selected yet, while
  // undefined turns the cards into buttons. A caller without a selection must therefore pass null
  // to keep the radio roles.
  const isRadio = chosen !== undefined;
  return (
    <View role={isRadio ? 'radiogroup' : undefined} style={style.list} {...groupProps}>
      {options.map(({ key, title, text, icon: Icon, problem }) => (
        <TouchableOpacity
          key={key}
          role={isRadio ? 'radio' : 'button'}
          aria-checked={isRadio ? key === chosen : undefined}
          disabled={problem !== undefined}
          onPress={() => onChoose(key)}
          style={[style.option, key === chosen && style.chosen]}
        >
          {Icon && <Icon size={24} color={accent} />}
          <View style={style.texts}>
            <Text style={[style.title, problem !== undefined && style.text]}>{title}</Text>
            {text !== undefined && <Text style={style.text}>{text}</Text>}
            {problem !== undefined && <Text style={[style.text, style.problem]}>{problem}</Text>}
          </View>
          {isRadio ? (
            <View style={[style.radioMark, key === chosen && style.selectedMark]} />
          ) : (
            <ForwardArrow size={16} color={secondary} />
          )}
        </TouchableOpacity>
      ))}
    </View>
  );
};

/**
 * The selected mark is drawn by its border alone: 16 wide with a border of 5 on each side leaves a
 * hole of 6. Its outer size stays the same, so the row doesn't shift.
 */
const styles = createStyles((t) => ({
  list: { gap: 8 },
  option: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderWidth: 1,
    borderRadius: corner.card,
    borderColor: t.frame,
  },
  chosen: { borderColor: t.accent },
  texts: { flex: 1, gap: 4 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  problem: { color: t.error },
  radioMark: { width: 16, height: 16, borderRadius: 8, borderWidth: 1, borderColor: t.outline },
  selectedMark: { borderWidth: 5, borderColor: t.accent },
}));
