import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PictureRow } from '@/component/row/PictureRow';
import { TagView } from '@/component/text/TagView';

interface Props {
  icon: LucideIcon;
  title: string;
  text?: string;
  /** Stands in place of the icon. */
  picture?: ReactNode;
  /** How many people use it, "" while that is still asked; nothing where it isn't told. */
  users?: string;
  /** Not everybody knows it yet. */
  isNew?: boolean;
  /** It costs no fee but that of its trades. */
  isFree?: boolean;
  onPress: () => void;
}

/** A kind of bot with what it does. */
export const EntryRow = ({ users, isNew = false, isFree = false, ...row }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  return (
    <PictureRow
      {...row}
      mark={
        <>
          {isNew && <TagView style={style.tag}>{st('bot_menu_new')}</TagView>}
          {isFree && <TagView>{st('bot.ai.create.zero.fee.text')}</TagView>}
          {users !== undefined && (
            // Its place is kept: nothing moves once it is known.
            <Text aria-hidden={!users} style={[style.users, !users && style.toCome]}>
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
  toCome: { opacity: 0 },
  tag: { backgroundColor: t.divider },
}));
