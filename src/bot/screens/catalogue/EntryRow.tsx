import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { IconRow } from '@/component/row/IconRow';
import { TagView } from '@/component/text/TagView';

interface Props {
  icon: LucideIcon;
  title: string;
  text?: string;
  /** Replaces the icon. */
  picture?: ReactNode;
  /** Formatted number of users. "" while loading, undefined if not available. */
  users?: string;
  /** Shows a "new" tag. */
  isNew?: boolean;
  onPress: () => void;
}

/** Entry of the catalogue with a title and a description. */
export const EntryRow = ({ users, isNew = false, ...row }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  return (
    <IconRow
      {...row}
      mark={
        <>
          {isNew && <TagView style={style.tag}>{st('bot_menu_new')}</TagView>}
          {users !== undefined && (
            // The invisible text reserves the space while loading.
            <Text aria-hidden={!users} style={[style.users, !users && style.placeholder]}>
              {st('bot_menu_users', { count: users || num(288_800, { short: true }) })}
            </Text>
          )}
        </>
      }
    />
  );
};

const styles = createStyles((t) => ({
  users: { ...font.label, color: t.secondary },
  placeholder: { opacity: 0 },
  tag: { backgroundColor: t.divider },
}));
