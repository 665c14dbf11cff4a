import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';

interface Props<Item> {
  title: string;
  isOn: boolean;
  /** Called with the row's item when the user taps the switch. */
  onSwitchPress?: (item: Item) => void;
  item: Item;
  disabled?: boolean;
}

/** A row with a switch. The parent controls its state. */
export const NotificationCenterSettingItemView = <Item,>(props: Props<Item>) => {
  const { title, isOn, onSwitchPress, item, disabled } = props;
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={style.title}>{title}</Text>
      <VelkorSwitch
        aria-label={title}
        value={isOn}
        disabled={disabled}
        onValueChange={() => onSwitchPress?.(item)}
        style={style.switch}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 18, paddingVertical: 20 },
  title: { flex: 1, ...font.body, color: t.accent },
  // Let the switch overlap the padding, so that the row is only as high as its text.
  switch: { marginVertical: -6, transform: [{ scale: 0.8 }] },
}));
