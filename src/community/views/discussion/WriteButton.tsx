/*
 * Shows a prompt in the shape of an input but holds no text itself: a tap only calls `onPress`,
 * and the typing happens in whatever that opens. A prompt longer than one line is cut off.
 */
import { Text } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  text: string;
  onPress: () => void;
}

/** A button that looks like a text field and opens the sheet for writing. */
export const WriteButton = ({ text, onPress }: Props) => {
  const style = useStyle(styles);
  return (
    <TouchableOpacity onPress={onPress} style={style.field}>
      <Text style={style.text} numberOfLines={1}>
        {text}
      </Text>
    </TouchableOpacity>
  );
};

/**
 * `flexGrow` and `flexShrink` act along the parent's main axis, so the field fills the free width
 * in a row, but free height in a column.
 */
const styles = createStyles((t) => ({
  field: {
    flexGrow: 1,
    flexShrink: 1,
    minHeight: 44,
    paddingHorizontal: 12,
    justifyContent: 'center',
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.frame,
    backgroundColor: t.bg,
  },
  text: { ...font.body, color: t.secondary },
}));
