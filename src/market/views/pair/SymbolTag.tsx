/*
 * Renders a text it is given, already translated, on one line in a small tinted box.
 */
import { Text } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Tag after the name of a pair. */
export const SymbolTag = ({ text }: { text: string }) => {
  const style = useStyle(styles);
  return (
    <Text numberOfLines={1} style={style.tag}>
      {text}
    </Text>
  );
};

/**
 * `flexShrink: 0` keeps the tag at full width when its row runs short of space. `overflow:
 * 'hidden'` makes the rounded corners clip the background.
 */
const styles = createStyles((t) => ({
  tag: {
    flexShrink: 0,
    paddingHorizontal: 4,
    borderRadius: corner.tag,
    overflow: 'hidden',
    ...font.tag,
    color: t.accentSub,
    backgroundColor: t.divider,
  },
}));
