/*
 * Shows a row of text tabs at the end of a line. The caller owns the selection: a press only
 * reports the tab's key through `onChange`, and the highlight moves once the new `value` comes
 * back. The outer component handles the alignment and scrolling, and passes its props on unchanged
 * to the inner one, which draws the tabs.
 */
import { ScrollView, Text, type TextStyle, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/**
 * `Key` ties the three props together, so `value` and `onChange` use the same set of keys as
 * `items`.
 */
interface Props<Key extends string> {
  items: readonly { key: Key; title: string }[];
  value: Key;
  onChange: (key: Key) => void;
  /**
   * If undefined, titles are shown as they are passed.
   */
  textTransform?: TextStyle['textTransform'];
}

/** Row of text tabs. */
const CustomHomeTopSwitch = <Key extends string>({ items, value, onChange, textTransform }: Props<Key>) => {
  const style = useStyle(styles);
  return (
    <View role="tablist" style={style.items}>
      {items.map(({ key, title }) => (
        <TouchableOpacity
          key={key}
          role="tab"
          aria-selected={key === value}
          onPress={() => onChange(key)}
          style={style.item}
        >
          <Text style={[style.title, key === value && style.selectedTitle, { textTransform }]}>{title}</Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

/** Tabs aligned to the end of the line, without a gradient in spite of the name. They scroll if there is too little space. */
export const CustomHomeTopSwitchWithGradient = <Key extends string>(props: Props<Key>) => {
  const style = useStyle(styles);
  return (
    <View style={style.line}>
      <View style={style.space} />
      <ScrollView horizontal showsHorizontalScrollIndicator={false} style={style.scroll}>
        <CustomHomeTopSwitch {...props} />
      </ScrollView>
    </View>
  );
};

/**
 * `space` takes the free width and pushes the tabs to the end. A `ScrollView` grows by default and
 * would share that width, hence `flexGrow: 0`. `selectedTitle` only overrides the colour of
 * `title`.
 */
const styles = createStyles((t) => ({
  line: { width: '100%', flexDirection: 'row' },
  space: { flex: 1 },
  scroll: { flexGrow: 0 },
  items: { flexDirection: 'row', paddingHorizontal: 8 },
  item: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 8 },
  title: { ...font.body, fontWeight: '600', color: t.secondary },
  selectedTitle: { color: t.accent },
}));
