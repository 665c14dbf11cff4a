/*
 * Draws a round user picture as layers in a square box: a person icon at the bottom, the picture
 * over it if the user has one of their own, and the expert badge on top. The box is hidden from
 * screen readers, so the user's name has to come from text beside it.
 */
import BadgeCheck from 'lucide-react-native/icons/badge-check';
import UserRound from 'lucide-react-native/icons/user-round';
import { StyleSheet, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Person } from '@/community/people/person';
import { RoundImageView } from '@/component/picture/RoundImageView';
import { DEFAULT_AVATAR } from '@/network/host/avatarAddress';

interface Props {
  person: Pick<Person, 'avatar' | 'isExpert'>;
  /**
   * Side of the box, from which the other sizes follow: at 28 the icon is 16.8 and the badge 12.6.
   * Below about 27 the badge stays at 12.
   */
  size?: number;
}

/** Avatar of a user. Experts have a badge. */
export const UserAvatar = ({ person: { avatar, isExpert }, size = 28 }: Props) => {
  const style = useStyle(styles);
  const { accent, bg } = useTheme();
  // The placeholder icon replaces the server's default picture.
  const hasPicture = Boolean(avatar) && !avatar?.endsWith(DEFAULT_AVATAR);
  return (
    <View aria-hidden style={{ width: size, height: size }}>
      <View style={[style.placeholder, { borderRadius: size / 2 }]}>
        <UserRound size={size * 0.6} color={accent} />
      </View>
      {hasPicture && (
        // While loading, and after errors, the icon below remains visible.
        <RoundImageView
          size={size}
          source={avatar}
          style={StyleSheet.absoluteFill}
          imageStyle={style.picture}
        />
      )}
      {isExpert && (
        <View style={style.mark}>
          <BadgeCheck size={Math.max(size * 0.45, 12)} fill={accent} color={bg} />
        </View>
      )}
    </View>
  );
};

/**
 * The picture's transparent background lets the icon show through until the image is drawn. The
 * badge sticks out of the box by 4, so a parent that clips its content would cut it.
 */
const styles = createStyles((t) => ({
  placeholder: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: t.frame },
  picture: { backgroundColor: 'transparent' },
  mark: { position: 'absolute', end: -4, bottom: -4 },
}));
