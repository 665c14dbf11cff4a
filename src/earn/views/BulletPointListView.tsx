/*
 * Lays out texts as a vertical list, each in a row behind a dot or its number. The caller's styles
 * come after the built-in ones, so they win where both set the same property.
 */
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  /**
   * Each text is also the key of its row, so the texts must differ from each other.
   */
  list: readonly string[];
  containerStyle?: StyleProp<ViewStyle>;
  /**
   * Applies to the dots only, so it has no effect with `numberStyle`.
   */
  bulletStyle?: StyleProp<ViewStyle>;
  /**
   * Applies to the numbers as well as the texts, which keeps both alike.
   */
  textStyle?: StyleProp<TextStyle>;
  /** Uses numbers instead of dots. */
  numberStyle?: boolean;
  itemSpace?: number;
}

export const BulletPointListView = ({ list, numberStyle = false, itemSpace = 8, ...props }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={[{ gap: itemSpace }, props.containerStyle]}>
      {list.map((text, index) => (
        <View key={text} style={style.row}>
          {numberStyle ? (
            <Text style={[style.text, props.textStyle]}>{index + 1}.</Text>
          ) : (
            <View style={[style.dot, props.bulletStyle]} />
          )}
          <Text style={[style.text, style.itemText, props.textStyle]}>{text}</Text>
        </View>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 4 },
  dot: { width: 3, height: 3, marginTop: 7, borderRadius: 2, backgroundColor: t.secondary },
  text: { ...font.label, color: t.secondary },
  itemText: { flex: 1 },
}));
