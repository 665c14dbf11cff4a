import type { LucideIcon } from 'lucide-react-native';
import { Text } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PictureRow } from '@/component/list/PictureRow';
import { TagView } from '@/component/text/TagView';

interface Props {
  icon: LucideIcon;
  title: string;
  text?: string;
  /** How many people use it; 0 while that isn't known. */
  users?: number;
  /** Not everybody knows it yet. */
  isNew?: boolean;
  onPress: () => void;
}

/** A kind of bot with what it does. */
export const EntryRow = ({ users = 0, isNew = false, ...row }: Props) => {
  const style = useStyle(styles);
  const { $st, $num } = useTranslators();
  return (
    <PictureRow
      {...row}
      mark={
        <>
          {isNew && <TagView style={style.tag}>{$st('bot_menu_new')}</TagView>}
          {users > 0 && (
            <Text style={style.users}>{$st('bot_menu_users', { count: $num(users, { short: true }) })}</Text>
          )}
        </>
      }
    />
  );
};

const styles = createStyles((t) => ({
  users: { fontSize: 12, lineHeight: 16, color: t.secondary },
  tag: { backgroundColor: t.divider },
}));
