/*
 * Shows a small avatar and one line of text about who owns an invitation code. The text depends on
 * whether the code is among the user's own codes and on whether the owner has a name.
 */
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isolatedName } from '@/community/people/isolatedName';
import { UserAvatar } from '@/community/views/UserAvatar';
import { type useFetchCodeOwnerInfo, useInvitationCodes } from '@/rewards/redPackets/invitationCode';

interface Props {
  /**
   * Never null or undefined, so callers have to wait for the owner's data before they render this.
   */
  owner: NonNullable<ReturnType<typeof useFetchCodeOwnerInfo>['info']>;
  style?: StyleProp<ViewStyle>;
}

/** Owner of an invitation code. The user's own codes read "yours", as users may not know their public name. */
export const CodeOwner = ({ owner, style }: Props) => {
  const st = useStr();
  const ownStyle = useStyle(styles);
  // A user's own code takes precedence over the public name. Otherwise, an empty name leads to the
  // "somebody" text.
  const isOwn = useInvitationCodes().includes(owner.code);
  const name = isolatedName(owner.sender_name);
  const publicText = name ? st('red_packet_code_owner', { name }) : st('red_packet_somebody');
  return (
    <View style={[ownStyle.owner, style]}>
      <UserAvatar person={{ avatar: owner.sender_avatar, isExpert: false }} size={16} />
      <Text numberOfLines={2} style={ownStyle.name}>
        {isOwn ? st('red_packet_code_yours') : publicText}
      </Text>
    </View>
  );
};

/**
 * `flexShrink` lets a long name wrap within the row, up to its two lines, instead of running past
 * the edge.
 */
const styles = createStyles((t) => ({
  owner: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  name: { flexShrink: 1, ...font.label, color: t.secondary },
}));
