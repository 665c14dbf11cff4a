import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useUnreadCount } from '@/community/messages/useUnreadCount';

const most = 99;

/** How many messages wait, over the corner of an icon. */
export const UnreadCount = () => {
  const style = useStyle(styles);
  const count = useUnreadCount();
  if (!count) return null;
  return (
    <View style={style.badge}>
      <Text allowFontScaling={false} style={style.count}>
        {count > most ? `${most}+` : count}
      </Text>
    </View>
  );
};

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
