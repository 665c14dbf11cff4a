import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DecorativeImage } from '@/component/picture/DecorativeImage';
import { showPicture } from './showPicture';

interface Props {
  /** Must come from `trustedImageUrls`, as other hosts could track readers. */
  urls: readonly string[];
  size?: number;
}

/** Pictures of a text as thumbnails of equal size. A tap opens a picture in full size. */
export const Pictures = ({ urls, size = 96 }: Props) => {
  const st = useStr();
  const { fill: backgroundColor } = useTheme();
  if (!urls.length) return null;
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingTop: 8 }}>
      {urls.map((url, index) => (
        <TouchableOpacity
          key={url}
          aria-label={st('community_picture', { number: index + 1 })}
          onPress={() => showPicture(url)}
        >
          <DecorativeImage
            source={url}
            contentFit="cover"
            style={{ width: size, height: size, borderRadius: corner.control, backgroundColor }}
          />
        </TouchableOpacity>
      ))}
    </View>
  );
};
