import { memo } from 'react';
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { MessageSettingType } from '@/community/messages/message';
import { KindBadge } from './KindBadge';

interface Props {
  title: string;
  group?: MessageSettingType;
}

/** The name of a page with messages of one kind. */
export const NotificationNavHeader = memo(({ title, group }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <KindBadge group={group} size={20} iconSize={12} />
      <Text role="heading" aria-level={1} numberOfLines={1} maxFontSizeMultiplier={1.3} style={style.title}>
        {title}
      </Text>
    </View>
  );
});

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  title: { flexShrink: 1, fontSize: 17, lineHeight: 24, fontWeight: '600', color: t.accent },
}));
