/*
 * Shows a dropdown in which one option is marked as chosen. The parent owns the choice: it passes
 * `chosen` and receives the new key through `onChoose`, and nothing is stored here. Options become
 * items of `DropDownView`, which hands them a `toggle` function for closing the menu.
 */
import Check from 'lucide-react-native/icons/check';
import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DropDownView } from '@/component/choice/DropDownView';

interface Option<Key> {
  key: Key;
  title: string;
}

interface Props<Key> {
  options: readonly Option<Key>[];
  /**
   * Compared with the option keys by `===`. If no option has this key, no row is marked.
   */
  chosen: Key;
  onChoose: (key: Key) => void;
  /** What is chosen here. */
  label: string;
  /** What opens the menu. */
  children: ReactNode;
  /**
   * Comes after the menu's own placement style, so its values win where both set the same
   * property.
   */
  style?: StyleProp<ViewStyle>;
}

interface RowProps {
  title: string;
  isChosen: boolean;
  onPress: () => void;
}

const Row = ({ title, isChosen, onPress }: RowProps) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity role="radio" aria-checked={isChosen} onPress={onPress} style={style.row}>
      {/* One line makes the menu as wide as it must be, also at the edge of the screen. */}
      <Text numberOfLines={1} style={[style.title, isChosen && style.chosen]}>
        {title}
      </Text>
      <View style={style.mark}>{isChosen && <Check size={16} color={accent} />}</View>
    </TouchableOpacity>
  );
};

/** A short menu whose choice carries a mark. */
export const CheckMenu = <Key extends string>(props: Props<Key>) => {
  const { options, chosen, onChoose, label, children, style } = props;
  const own = useStyle(styles);
  return (
    <DropDownView
      isChoice
      label={label}
      style={[own.place, style]}
      contentStyle={own.menu}
      dropDownItems={options.map(({ key, title }) => ({
        key,
        children: (toggle) => (
          <Row
            title={title}
            isChosen={key === chosen}
            onPress={() => {
              // Closes the menu before reporting the key. Tapping the option that is already
              // chosen also calls `onChoose`, so callers must accept an unchanged key.
              toggle(false);
              onChoose(key);
            }}
          />
        ),
      }))}
    >
      {children}
    </DropDownView>
  );
};

/**
 * `mark` keeps its width of 16, the size of the check icon, even when empty, so titles have the
 * same space whether or not they are chosen.
 */
const styles = createStyles((t) => ({
  place: { flexGrow: 0, flexBasis: 'auto' },
  menu: { minWidth: 110 },
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingStart: 16,
    paddingEnd: 12,
  },
  title: { flexGrow: 1, flexShrink: 1, ...font.body, color: t.accent },
  chosen: { fontWeight: '600' },
  mark: { width: 16 },
}));
