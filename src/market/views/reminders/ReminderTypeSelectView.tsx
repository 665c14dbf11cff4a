import { StyleSheet, View } from 'react-native';
import { type ReminderTypeSelectItem, ReminderTypeSelectItemView } from './ReminderTypeSelectItemView';

interface Props {
  items: readonly ReminderTypeSelectItem[];
  /** Gets the place of the pressed row. */
  onItemPress: (index: number) => void;
}

/** A list of choices of which one is taken. */
export const ReminderTypeSelectView = ({ items, onItemPress }: Props) => (
  <View role="radiogroup" style={styles.list}>
    {items.map((item, index) => (
      <ReminderTypeSelectItemView key={item.title} {...item} onItemPress={() => onItemPress(index)} />
    ))}
  </View>
);

const styles = StyleSheet.create({ list: { gap: 12 } });
