import type { LucideIcon } from 'lucide-react-native';
import { Text } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PictureRow } from '@/component/list/PictureRow';

interface Props {
  icon: LucideIcon;
  title: string;
  text?: string;
  /** How many people use it; 0 while that isn't known. */
  users?: number;
  onPress: () => void;
}

/** A kind of bot with what it does. */
export const EntryRow = ({ users = 0, ...row }: Props) => {
  const style = useStyle(styles);
  const { $st, $num } = useTranslators();
  return (
    <PictureRow
      {...row}
      mark={
        users > 0 && (
          <Text style={style.users}>{$st('bot_menu_users', { count: $num(users, { short: true }) })}</Text>
        )
      }
    />
  );
};

const styles = createStyles((t) => ({ users: { fontSize: 12, lineHeight: 16, color: t.secondary } }));
