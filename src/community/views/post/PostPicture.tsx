import { Image } from 'expo-image';
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { openLazySheet } from '@/component/sheet/openLazySheet';

interface Props {
  url: string;
  /** On the post's own page, where it can take more room. */
  isWhole: boolean;
}

const usual = 16 / 9;
/** A tower would push all else away. */
const tallest = 3 / 4;

/** The one picture of a post, as wide as its text. Among others, all have the same place. */
export const PostPicture = ({ url, isWhole }: Props) => {
  const st = useStr();
  const { bgSub: backgroundColor } = useTheme();
  const [aspectRatio, setRatio] = useState(usual);
  return (
    <TouchableOpacity
      aria-label={st('community_picture', { number: 1 })}
      onPress={() => openLazySheet(() => import('../text/PictureSheet'), { url }, '85%')}
    >
      <Image
        accessible={false}
        source={url}
        contentFit="cover"
        transition={200}
        onLoad={({ source: { width, height } }) => {
          if (isWhole && width && height) setRatio(Math.max(width / height, tallest));
        }}
        style={{ width: '100%', aspectRatio, borderRadius: 12, backgroundColor }}
      />
    </TouchableOpacity>
  );
};
