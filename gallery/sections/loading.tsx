/*
 * Shows the placeholders and error views for content that is loading or has failed. `Lazy` goes
 * through the whole path by itself: fallback, failure, then the loaded text after a retry. The
 * other examples are fixed in one state.
 */
import { Text, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { SkeletonOverview } from '@/component/list/SkeletonOverview';
import { InlineLoadError } from '@/component/loading/InlineLoadError';
import { lazyView } from '@/component/loading/lazyView';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { PageLoading } from '@/component/loading/PageLoading';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { Example, Examples } from '../GalleryPage';

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
const Loaded = () => <Text style={{ color: useTheme().accent }}>Loaded</Text>;

/**
 * Lives outside the component, so opening the section again doesn't reset the count.
 */
let attempts = 0;
/** Loads at the second attempt. */
const Lazy = lazyView(
  async () => {
    // Waits before either outcome, so that the fallback is visible for a second.
    await wait(1000);
    attempts += 1;
    // The count is raised first: the first attempt sees 1 and throws, the second sees 2 and goes
    // on.
    if (attempts === 1) throw new Error('The code is rejected once');
    // Returns the component itself, not an element.
    return Loaded;
  },
  { name: 'gallery', fallback: <SkeletonCard height={48} />, Problem: LoadErrorButton },
).View;

export default function Loading() {
  return (
    <Examples>
      <Example name="lazyView, LoadErrorButton">
        <Lazy />
      </Example>
      <Example name="ListLoadingOrError">
        <ListLoadingOrError onRetry={() => {}} />
        <ListLoadingOrError error={new Error('Rejected')} onRetry={() => {}} />
      </Example>
      <Example name="InlineLoadError">
        <InlineLoadError onRetry={() => wait(1000)} />
      </Example>
      <Example name="PageLoading">
        <View style={{ height: 120 }}>
          <PageLoading />
        </View>
      </Example>
      <Example name="SkeletonCard">
        <SkeletonCard height={80} />
      </Example>
      <Example name="SkeletonOverview">
        <SkeletonOverview />
      </Example>
    </Examples>
  );
}
