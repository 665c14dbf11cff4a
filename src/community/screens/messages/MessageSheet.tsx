/*
 * Shows one message in a sheet, with its title in the frame and its date and full text below. It
 * loads nothing and keeps no state: what it shows comes from the message passed in, and closing is
 * left to the owner through onDone.
 */
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Message } from '@/community/messages/message';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useDateFormatter } from '@/network/date/DateFormatter';

interface Props {
  message: Message;
  onDone: () => void;
}

/** Full text of a message that has no page of its own. */
export default function MessageSheet({ message: { title, content, time }, onDone }: Props) {
  const style = useStyle(styles);
  const { year_minute: date } = useDateFormatter();
  return (
    <SheetFrame title={title} onClose={onDone}>
      <Text style={style.date}>{date(time)}</Text>
      <Text style={style.text}>{content}</Text>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  date: { ...font.label, color: t.secondary },
  text: { marginTop: 12, ...font.large, color: t.accent },
}));
