/*
 * Switches between a dashed button for adding a photo and a preview with a button to remove it.
 * The field keeps no state: the parent owns the picture and the error, and a changed picture
 * appears only once the parent passes it back in.
 */
import ImagePlus from 'lucide-react-native/icons/image-plus';
import { Image, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { addPictures } from '@/component/picture/addPictures';
import type { PickedPicture } from '@/component/picture/pickPictures';
import { RemovePicture } from '@/component/picture/RemovePicture';
import { ErrorText } from '@/component/text/ErrorText';

/** Larger photos are reduced to this many pixels, which are enough to read a passport. */
const longestSide = 1600;

interface Props {
  /**
   * Undefined shows the button for adding a photo.
   */
  picture?: PickedPicture;
  /**
   * Called with the new photo after picking, and without an argument when the photo is removed.
   */
  onChange: (picture?: PickedPicture) => void;
  /**
   * Any string counts as an error, even an empty one, since the checks compare with undefined. The
   * text shows below both the button and the preview, but only the button gets the red border.
   */
  error?: string;
}

/** Field for a photo of the identity document of a family card's user. */
export const IdentityPhotoField = ({ picture, onChange, error }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Only the first picked picture is used, as the field holds a single one. `st` is handed over
  // because addPictures is a plain function that is given its texts.
  const add = () => addPictures({ longestSide }, st, ([pickedPicture]) => onChange(pickedPicture));
  return (
    <View style={style.cell}>
      {picture ? (
        <View>
          <Image
            source={{ uri: picture.path }}
            aria-label={st('card_apply_identity_picture')}
            style={style.picture}
          />
          <RemovePicture label={st('card_apply_picture_remove')} onPress={() => onChange()} />
        </View>
      ) : (
        <TouchableOpacity
          role="button"
          onPress={add}
          style={[style.picture, style.add, error !== undefined && style.wrongPicture]}
        >
          <ImagePlus size={24} color={secondary} />
          <Text style={style.name}>{st('card_apply_identity_picture')}</Text>
          <Text style={style.text}>{st('card_apply_picture_hint')}</Text>
        </TouchableOpacity>
      )}
      {error !== undefined && <ErrorText style={style.wrong}>{error}</ErrorText>}
    </View>
  );
};

/**
 * The button and the preview share `picture`, so the field keeps its height of 150 when one
 * replaces the other. `add` and `wrongPicture` are applied after it in that order, and the last
 * border colour wins.
 */
const styles = createStyles((t) => ({
  cell: { gap: 8 },
  picture: {
    width: '100%',
    height: 150,
    borderWidth: 1,
    borderRadius: corner.card,
    borderColor: t.divider,
    backgroundColor: t.bgSub,
  },
  add: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    paddingHorizontal: 16,
    borderStyle: 'dashed',
    borderColor: t.frame,
  },
  wrongPicture: { borderColor: t.error },
  name: { marginTop: 4, ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, textAlign: 'center', color: t.secondary },
  wrong: { ...font.label, color: t.error },
}));
