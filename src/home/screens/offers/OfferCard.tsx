import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ActivityContent } from '@/component/link/activityContent';
import { openActivity } from '@/component/link/openActivity';
import { DecorativeImage } from '@/component/picture/DecorativeImage';

interface Props {
  /** Undefined while loading. */
  offer: ActivityContent | undefined;
  /** Id of the offer, for analytics. */
  activityId?: string;
  /** Position of the offer, for analytics. */
  placement: string;
  /** Replaces the picture. */
  end?: ReactNode;
  /** Content below the texts. */
  children?: ReactNode;
}

/** A promotion on the home page. With a link, a tap on its texts or picture opens it. */
export const OfferCard = ({ offer, activityId, placement, end, children }: Props) => {
  const style = useStyle(styles);
  const { title, content, image, url } = offer ?? {};
  const texts = (
    <>
      <View style={style.words}>
        {offer ? (
          <Text style={style.title}>{title}</Text>
        ) : (
          <View style={style.titlePlaceholder}>
            <View style={style.skeleton} />
          </View>
        )}
        {content !== undefined && <Text style={style.text}>{content}</Text>}
      </View>
      {end ??
        (image !== undefined && <DecorativeImage source={image} contentFit="cover" style={style.picture} />)}
    </>
  );
  return (
    <View style={style.card}>
      {url ? (
        <TouchableOpacity
          role="link"
          onPress={() => openActivity({ url, activityId, placement })}
          style={style.offer}
        >
          {texts}
        </TouchableOpacity>
      ) : (
        <View style={style.offer}>{texts}</View>
      )}
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { flexGrow: 1, marginHorizontal: 16, borderRadius: corner.card, backgroundColor: t.bgSub },
  offer: { flexGrow: 1, minHeight: 112, flexDirection: 'row', alignItems: 'center', gap: 16, padding: 16 },
  words: { flex: 1, gap: 4 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  // Height of two lines of title and text, as most offers have.
  titlePlaceholder: { height: 80 },
  skeleton: { width: '72%', height: 20, borderRadius: corner.tag, backgroundColor: t.divider },
  text: { ...font.label, color: t.secondary },
  picture: { width: 96, height: 72, borderRadius: corner.control },
}));
