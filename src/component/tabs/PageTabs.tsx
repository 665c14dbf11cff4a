import { useRef } from 'react';
import { ScrollView, Text } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props<Key extends string> {
  tabs: readonly { key: Key; title: string }[];
  shown: Key | undefined;
  onShow: (key: Key) => void;
}

/** How much of the tabs before it stays in view. */
const glimpse = 160;

/** The pages of a bottom tab, by their names above. They scroll where there is no room for all. */
export const PageTabs = <Key extends string>({ tabs, shown, onShow }: Props<Key>) => {
  const style = useStyle(styles);
  const scroller = useRef<ScrollView>(null);
  const places = useRef(new Map<Key, number>());
  const isRightToLeft = useRightToLeft();
  // Whoever comes to one of the last tabs, from elsewhere or by its first letters, sees its name.
  const bringUp = (x: number) => {
    if (!isRightToLeft) scroller.current?.scrollTo({ x: Math.max(0, x - glimpse), animated: false });
  };
  return (
    <ScrollView
      ref={scroller}
      horizontal
      role="tablist"
      showsHorizontalScrollIndicator={false}
      style={style.bar}
      contentContainerStyle={style.row}
    >
      {tabs.map(({ key, title }) => (
        <TouchableOpacity
          key={key}
          role="tab"
          aria-selected={key === shown}
          onLayout={({ nativeEvent: { layout } }) => {
            places.current.set(key, layout.x);
            if (key === shown) bringUp(layout.x);
          }}
          onPress={() => {
            bringUp(places.current.get(key) ?? 0);
            onShow(key);
          }}
          style={style.tab}
        >
          <Text style={[style.title, key === shown && style.shown]}>{title}</Text>
        </TouchableOpacity>
      ))}
    </ScrollView>
  );
};

const styles = createStyles((t) => ({
  // A long page below would press them flat.
  bar: { flexGrow: 0, flexShrink: 0 },
  row: { paddingHorizontal: 8 },
  tab: { minHeight: 48, paddingHorizontal: 8, justifyContent: 'center' },
  title: { ...font.large, fontWeight: '600', color: t.secondary },
  shown: { color: t.accent },
}));
