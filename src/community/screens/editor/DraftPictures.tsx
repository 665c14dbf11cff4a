/*
 * Shows the pictures of a draft and lets the user add or remove some, without keeping any state:
 * each change is handed to the parent as a complete new list, which comes back through `pictures`.
 * The limit also chooses the layout. With a limit of one, the picture takes the full width; with a
 * higher one, the pictures are small squares in wrapping rows.
 */
import { Image } from 'expo-image';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { usePictureRatio } from '@/community/views/post/usePictureRatio';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { addPictures } from '@/component/picture/addPictures';
import type { PickedPicture } from '@/component/picture/pickPictures';
import { RemovePicture } from '@/component/picture/RemovePicture';

interface Props {
  pictures: readonly PickedPicture[];
  /** Maximum number of pictures. */
  maxPictures: number;
  /**
   * Receives the whole list after the change, not only the pictures added or removed.
   */
  onChange: (pictures: readonly PickedPicture[]) => void;
}

/** Maximum size in pixels: phones can't show more detail. */
const longestSide = 3000;

/**
 * `isSinglePicture`: the post can have only one picture, which then keeps its own aspect ratio, as in the published post. All
 * others are square.
 */
const DraftPicture = ({
  url,
  name,
  isSinglePicture,
}: {
  url: string;
  name: string;
  isSinglePicture: boolean;
}) => {
  const style = useStyle(styles);
  // Called for square pictures too, as hooks can't be conditional. Their style ignores the
  // resulting ratio.
  const { aspectRatio, onLoad } = usePictureRatio(isSinglePicture, 1);
  return (
    <Image
      accessibilityLabel={name}
      source={url}
      onLoad={onLoad}
      style={isSinglePicture ? [style.singlePicture, { aspectRatio }] : style.picture}
    />
  );
};

/** Pictures of a draft, and a button to add more. */
export const DraftPictures = ({ pictures, maxPictures, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // With a limit of 9 and 7 pictures, 2 remain and the picker allows several. With 8, 1 remains
  // and it allows a single one. With 9, the add button is hidden.
  const remainingCount = maxPictures - pictures.length;
  // New pictures go after the existing ones, so the order on screen is the order in which they
  // were added.
  const add = () =>
    addPictures(
      { multiple: remainingCount > 1, maxFiles: remainingCount, longestSide, compressImageQuality: 0.8 },
      st,
      (picked) => onChange([...pictures, ...picked]),
    );
  // Labels count from 1 and follow the position: when the second of three pictures is removed, the
  // third becomes number 2. Removal compares the objects themselves, so the parent's list must
  // hold the same objects that were rendered.
  return (
    <View style={style.pictures}>
      {pictures.map((picture, index) => (
        <View key={picture.path} style={maxPictures === 1 && style.fullWidth}>
          <DraftPicture
            url={picture.path}
            name={st('community_picture', { number: index + 1 })}
            isSinglePicture={maxPictures === 1}
          />
          <RemovePicture
            label={st('editor_remove_picture', { number: index + 1 })}
            onPress={() => onChange(pictures.filter((otherPicture) => otherPicture !== picture))}
          />
        </View>
      ))}
      {remainingCount > 0 && (
        <TouchableOpacity onPress={add} style={style.add}>
          <ImagePlus size={20} color={secondary} />
          <Text style={style.text}>{st('content_choose_picture')}</Text>
        </TouchableOpacity>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  pictures: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  picture: { width: 96, height: 96, borderRadius: corner.control, backgroundColor: t.bgSub },
  fullWidth: { width: '100%' },
  singlePicture: { width: '100%', borderRadius: corner.card, backgroundColor: t.bgSub },
  add: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    borderRadius: 24,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: t.secondarySub,
  },
  text: { ...font.body, color: t.accentSub },
}));
