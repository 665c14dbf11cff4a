/*
 * Shows a banner's picture across the full width, and opens its `url` as an activity when pressed.
 * A banner without a `url` stays visible as a plain picture: it is disabled and has neither the
 * link role nor a label.
 */
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import type { PublishedBanner } from '@/bot/published/publishedBot';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { openActivity } from '@/component/link/openActivity';
import { DecorativeImage } from '@/component/picture/DecorativeImage';

/**
 * Width divided by height: a banner 270 wide is 100 high.
 */
const aspectRatio = 2.7;

/** Promotion on the page of a published bot. */
export const BannerContainer = ({ banner: { picture, url } }: { banner: PublishedBanner }) => {
  const st = useStr();
  return (
    <TouchableOpacity
      role={url ? 'link' : 'none'}
      aria-label={url && st('published_banner')}
      disabled={!url}
      onPress={() => url && openActivity({ url, placement: 'published_bot' })}
      style={{ marginBottom: 24 }}
    >
      <DecorativeImage
        source={picture}
        contentFit="cover"
        style={{ width: '100%', aspectRatio, borderRadius: corner.card }}
      />
    </TouchableOpacity>
  );
};
