import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { useTheme } from '@/base/theme/styles';
import { showPicture } from '@/community/views/text/showPicture';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DecorativeImage } from '@/component/picture/DecorativeImage';
import { usePictureRatio } from './usePictureRatio';

interface Props {
  url: string;
  /** The post is shown on its own page, where the picture can be larger. */
  isOnOwnPage: boolean;
}

/** The only picture of a post, as wide as its text. In lists, all pictures have the same aspect ratio. */
export const PostPicture = ({ url, isOnOwnPage }: Props) => {
  const st = useStr();
  const { bgSub: backgroundColor } = useTheme();
  const { aspectRatio, onLoad } = usePictureRatio(isOnOwnPage, 16 / 9);
  return (
    <TouchableOpacity aria-label={st('community_picture', { number: 1 })} onPress={() => showPicture(url)}>
      <DecorativeImage
        source={url}
        contentFit="cover"
        transition={200}
        onLoad={onLoad}
        style={{ width: '100%', aspectRatio, borderRadius: corner.card, backgroundColor }}
      />
    </TouchableOpacity>
  );
};
