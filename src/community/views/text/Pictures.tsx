import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DecorativeImage } from '@/component/picture/DecorativeImage';
import { showPicture } from './showPicture';

interface Props {
  /** Of `trustedImageUrls`: no other host may learn who reads. */
  urls: readonly string[];
  size?: number;
}

/** The pictures of a text, as small squares: however tall one is, it pushes nothing away. A press shows it whole. */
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
