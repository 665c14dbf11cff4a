import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { linkHost, openActivity } from '@/community/posts/openLink';
import type { Activity } from '@/community/posts/readAttachments';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DecorativeImage } from '@/component/picture/DecorativeImage';
import { usePictureRatio } from './usePictureRatio';

interface Props {
  activity: Activity;
  /** The post is shown on its own page. */
  isOnOwnPage: boolean;
}

/** A picture that links to a page of the app, or to a website whose host is shown. */
export const ActivityImage = ({ activity, isOnOwnPage }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { image, openType, value } = activity;
  // In lists, the picture is three times as wide as high. On the post's page, it keeps its own ratio.
  const { aspectRatio, onLoad } = usePictureRatio(isOnOwnPage, 3);
  const host = openType === 'app' ? undefined : linkHost(value);
  return (
    <TouchableOpacity
      role="link"
      aria-label={host ?? st('community_activity')}
      onPress={() => openActivity(activity)}
      style={style.link}
    >
      <DecorativeImage
        source={image}
        contentFit="cover"
        onLoad={onLoad}
        style={{ width: '100%', aspectRatio }}
      />
      {host !== undefined && <Text style={style.host}>{host}</Text>}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  link: { borderRadius: corner.card, overflow: 'hidden', backgroundColor: t.bgSub },
  host: { paddingHorizontal: 12, paddingVertical: 8, ...font.label, color: t.secondary },
}));
