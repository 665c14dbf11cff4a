/*
 * Lays out a centred row of a small message type icon and the page title. The optional `group` is
 * passed on as it is, so the icon decides what to show when there is none.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { MessageSettingType } from '@/community/messages/message';
import { PageTitle } from '@/component/text/PageTitle';
import { MessageTypeIcon } from './MessageTypeIcon';

interface Props {
  title: string;
  /** Undefined for messages of all types. */
  group?: MessageSettingType;
}

/** Page title with the icon of the message type. */
export const NotificationNavHeader = memo(({ title, group }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <MessageTypeIcon group={group} size={20} iconSize={12} />
      <PageTitle style={style.title}>{title}</PageTitle>
    </View>
  );
});

/**
 * With `flexShrink`, a long title gives way inside the row instead of pushing the icon out of it.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  title: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
}));
