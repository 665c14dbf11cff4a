/*
 * Draws a scrolling row of pills and reports the key of a tapped one. It keeps no selection
 * itself: the parent must pass the new `chosen` back.
 */
import { ScrollView, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { NewTabBarItem } from '@/component/tabs/tabView';

interface Props {
  choices: readonly { key: string; title: string }[];
  /**
   * If undefined or not among the choices, no pill is selected.
   */
  chosen?: string;
  onChoose: (key: string) => void;
}

/** Choices side by side, of which one holds. They scroll where there is no room for all. */
export const ChoicePills = ({ choices, chosen, onChoose }: Props) => {
  const style = useStyle(styles);
  // The outer view keeps the horizontal scroller at the height of its pills, as a `ScrollView`
  // otherwise grows to fill a column.
  return (
    <View>
      <ScrollView
        horizontal
        role="tablist"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={style.pills}
      >
        {choices.map(({ key, title }) => (
          <NewTabBarItem key={key} tabKey={key} title={title} selected={key === chosen} onSelect={onChoose} />
        ))}
      </ScrollView>
    </View>
  );
};

const styles = createStyles(() => ({
  pills: { gap: 8, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 4 },
}));
