import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isolatedName } from '@/community/people/isolatedName';
import { RoundImageView } from '@/component/picture/RoundImageView';
import { avatarOrDefault, DEFAULT_AVATAR } from '@/network/host/avatarAddress';
import type { InternalAccount } from '@/wallet/withdrawal/withdrawal';

type Profile = Pick<InternalAccount, 'nickname' | 'head_path'>;

/**
 * Completes the profile of the receiver: fills in the default avatar, and `name` instead of an empty nickname. Isolates
 * nicknames, so that they can't change the text around them.
 */
export const normalizeDepositAccount = <Account extends Partial<Profile>>(
  account: Account,
  name: string,
) => ({
  ...account,
  nickname: isolatedName(account.nickname ?? '') || name,
  head_path: account.head_path || DEFAULT_AVATAR,
});

/** Avatar and name of another user of the exchange, to whom coins are sent. */
export const InternalAccountBadge = ({
  account,
  style,
}: {
  account: Profile;
  style?: StyleProp<ViewStyle>;
}) => {
  const st = useStr();
  const ownStyle = useStyle(styles);
  const { nickname, head_path } = normalizeDepositAccount(
    account,
    st('withdraw_inner_transfer_default_name'),
  );
  return (
    <View style={[ownStyle.badge, style]}>
      <RoundImageView size={16} source={avatarOrDefault(head_path)} />
      <Text numberOfLines={1} style={ownStyle.name}>
        {nickname}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  badge: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.body, color: t.accent },
}));
