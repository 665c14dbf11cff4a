/*
 * Draws the unread count as a small badge placed over its parent, or nothing without a count.
 */
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useUnreadCount } from '@/community/messages/useUnreadCount';

/**
 * 99 is still shown as it is, 100 becomes `99+`.
 */
const maxCount = 99;

/** Badge with the number of unread messages. */
export const UnreadCount = () => {
  const style = useStyle(styles);
  const count = useUnreadCount();
  // Covers zero as well as a missing count, so no empty circle appears.
  if (!count) return null;
  return (
    <View style={style.badge}>
      <Text allowFontScaling={false} style={style.count}>
        {count > maxCount ? `${maxCount}+` : count}
      </Text>
    </View>
  );
};

/**
 * The border takes 2 × 1.5 of the height of 18, which leaves 15 for a text line of 13.
 */
const styles = createStyles((t) => ({
  badge: {
    position: 'absolute',
    top: 4,
    start: 22,
    minWidth: 18,
    height: 18,
    paddingHorizontal: 4,
    borderWidth: 1.5,
    borderColor: t.bg,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.accent,
  },
  count: { fontSize: 10, lineHeight: 13, fontWeight: '600', color: t.bg },
}));
