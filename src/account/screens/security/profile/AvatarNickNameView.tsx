/*
 * Shows the signed-in user's picture, name and masked address as one pressable row. The account
 * info supplies all three, and both texts come from the display helpers, which already cover an
 * account without a nickname. A tap anywhere on the row pushes the editing sheet; the pencil is
 * only a hint and has no handler of its own.
 */
import Pencil from 'lucide-react-native/icons/pencil';
import { Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { displayAccount, displayNickname } from '@/account/state/displayAccount';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { RoundImageView } from '@/component/picture/RoundImageView';
import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/**
 * The import sits inside a function, so this module doesn't pull in the sheet's code when it
 * loads.
 */
const openProfileSheet = () =>
  appSheet.push({ content: lazySheet(() => import('./AvatarNickNameSheet'), {}) });

/** The user's picture and name. A tap edits them. Renders nothing for guests. */
export const AvatarNickNameView = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const account = useAccountInfo();
  // Stands after all hooks, because React needs the same hooks in the same order on every render,
  // also when a guest signs in.
  if (!account.userId) return null;
  const name = displayNickname(account);
  // The email address or phone number. `true` masks it.
  const address = displayAccount(account, true);
  // Without a nickname, the name is the masked address, too.
  const lines = address === name ? [name] : [name, address];
  // The lines differ from each other after the merge above, so their texts can serve as React
  // keys.
  return (
    <TouchableOpacity
      aria-label={[...lines, st('profile_title')].join(', ')}
      onPress={openProfileSheet}
      style={style.row}
    >
      <RoundImageView size={56} source={account.avatar} />
      <View style={style.texts}>
        {lines.map((line, index) => (
          <Text key={line} numberOfLines={1} style={index === 0 ? style.name : style.address}>
            {line}
          </Text>
        ))}
      </View>
      <Pencil size={16} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 88, flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16 },
  texts: { flex: 1, alignItems: 'flex-start', gap: 2 },
  name: { ...font.title, fontWeight: '600', color: t.accent },
  address: { ...font.body, color: t.secondary },
}));
