// Spare: not used by any page at present.

import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/**
 * `Key` is inferred from the items, so the callback receives the caller's own key type, such as a
 * union of strings.
 */
interface Props<Key extends string | number> {
  items: { key: Key; name: string }[];
  /**
   * If it is undefined or matches no item, no option is selected.
   */
  currentKey?: Key;
  /**
   * Also called for a press on the option that is already selected.
   */
  onCurrentKeyChanged: (key: Key) => void;
}

/** A row of equally wide options, one of which is selected. */
export const TitleSelector = <Key extends string | number>({
  items,
  currentKey,
  onCurrentKeyChanged,
}: Props<Key>) => {
  const style = useStyle(styles);
  const { accentSub } = useTheme();
  // In percent. Each option leaves 1% for the gaps.
  const width = items.length ? Math.floor(100 / items.length - 1) : 100;
  // Three items get floor(33.3 - 1) = 32% each. The remaining 4% become the two gaps, through
  // `space-between` in the row's style.
  return (
    <View role="radiogroup" style={style.row}>
      {items.map(({ key, name }) => {
        const isSelected = key === currentKey;
        // The suffix `33` is the alpha channel of a hex colour, 51 / 255 = 20%. It requires
        // `accentSub` to have the form #RRGGBB.
        return (
          <TouchableOpacity
            key={key}
            role="radio"
            aria-checked={isSelected}
            hitSlop={{ top: 5, bottom: 5 }}
            onPress={() => onCurrentKeyChanged(key)}
            style={[style.box, { width: `${width}%` }, isSelected && { backgroundColor: `${accentSub}33` }]}
          >
            <Text
              // A name only wraps between words.
              numberOfLines={name.includes(' ') ? 2 : 1}
              maxFontSizeMultiplier={1.2}
              style={[style.name, isSelected && { color: accentSub, fontWeight: '600' }]}
            >
              {name}
            </Text>
          </TouchableOpacity>
        );
      })}
    </View>
  );
};

/**
 * The row is 35 high, and the `hitSlop` of the options extends their touch area to 45.
 */
const styles = createStyles((t) => ({
  row: { width: '100%', height: 35, flexDirection: 'row', justifyContent: 'space-between' },
  box: {
    height: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 5,
    paddingHorizontal: 1,
    backgroundColor: t.fill,
  },
  name: { ...font.label, textAlign: 'center', color: t.accent },
}));
