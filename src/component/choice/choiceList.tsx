import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { font } from '@/base/theme/font';
import { CheckItemView } from '@/component/sheet/CheckItemSheet';
import { RadioGroup } from './RadioGroup';

interface RadioItem {
  key: string;
  name: string;
}

interface RadioProps {
  items: RadioItem[];
  /** The selected key. The caller must update it. */
  defaultKey: string;
  onChange: (key: string) => void;
  textStyle?: StyleProp<TextStyle>;
}

/** A vertical list of radio buttons for pages. Sheets use `SheetRadioGroup`. */
export const Radio = ({ items, defaultKey, onChange, textStyle }: RadioProps) => (
  <RadioGroup
    vertical
    style={styles.list}
    selected={defaultKey}
    onChange={(key) => onChange(String(key))}
    iconStyle={styles.mark}
    labelStyle={[styles.name, textStyle]}
    options={items.map(({ key, name }) => ({ value: key, label: name, style: styles.item }))}
  />
);

interface SheetItem {
  title: string;
  detail?: string;
  /** Identifies the item in its list. */
  type: string | number;
}

interface SheetRadioGroupProps<Item extends SheetItem> {
  data: Item[];
  /** Type of the selected item. The caller must update it. */
  defaultType?: Item['type'];
  itemOnPress: (item: Item) => void;
}

/** Options of a sheet, of which one is selected. */
export const SheetRadioGroup = <Item extends SheetItem>(props: SheetRadioGroupProps<Item>) => (
  <View role="radiogroup">
    {props.data.map((item) => (
      <CheckItemView
        key={item.type}
        data={{ id: item.type, title: item.title, detail: item.detail }}
        checked={item.type === props.defaultType}
        onPress={() => props.itemOnPress(item)}
      />
    ))}
  </View>
);

const styles = StyleSheet.create({
  list: { gap: 16 },
  item: { alignItems: 'flex-start' },
  mark: { width: 16, height: 16, padding: 3, marginTop: 2 },
  name: { marginStart: 8, ...font.body },
});
