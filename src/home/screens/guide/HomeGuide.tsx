import { View } from 'react-native';
import { useIsFirstRenderDone } from '@/base/activity/useIsFirstRenderDone';
import { usePageActive } from '@/base/activity/usePageActive';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { lazySection } from '@/component/loading/lazyView';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { useShowGuideActivity } from '@/home/guide/useShowGuideActivity';
import { OfferCard } from '@/home/screens/offers/OfferCard';
import { GuideSteps } from './GuideSteps';
import { productHeight } from './SkeletonGuide';

const productSkeleton = <SkeletonCard height={productHeight} />;

/** Optional: hidden if it can't be loaded. */
const NewcomerProduct = lazySection(
  () =>
    Promise.all([
      import('@/earn/screens/arbitrage/NewcomerProduct'),
      loadTexts('earn/screens/arbitrage/NewcomerProduct'),
    ]),
  { name: 'home', fallback: productSkeleton },
);

/** Guide for newcomers: current offer, next steps, and a product only for them. */
export default function HomeGuide() {
  const st = useStr();
  // The product is mostly below the screen, so it loads after the rest.
  const isDrawn = useIsFirstRenderDone();
  const { loading, activityData } = useShowGuideActivity(usePageActive());
  const defaultOffer = { title: st('guide_title') };
  return (
    <View style={{ gap: 12 }}>
      <OfferCard offer={loading ? undefined : (activityData ?? defaultOffer)} placement="home_guide">
        <GuideSteps />
      </OfferCard>
      <View style={{ paddingHorizontal: 16 }}>{isDrawn ? <NewcomerProduct.View /> : productSkeleton}</View>
    </View>
  );
}
