import { StyleSheet, View } from 'react-native';
import { type ReminderTypeSelectItem, ReminderTypeSelectItemView } from './ReminderTypeSelectItemView';

interface Props {
  items: readonly ReminderTypeSelectItem[];
  /** Called with the index of the pressed option. */
  onItemPress: (index: number) => void;
}

/** Radio buttons for the type of a price reminder. */
export const ReminderTypeSelectView = ({ items, onItemPress }: Props) => (
  <View role="radiogroup" style={styles.list}>
    {items.map((item, index) => (
      <ReminderTypeSelectItemView key={item.title} {...item} onItemPress={() => onItemPress(index)} />
    ))}
  </View>
);

const styles = StyleSheet.create({ list: { gap: 12 } });
