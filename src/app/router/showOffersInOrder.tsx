import type { ComponentType } from 'react';
import { createLiveValue } from '@/base/store/liveValue';
import { lazyView } from '@/component/loading/lazyView';

/** Something that the app offers at start, such as an update. Its component may open a dialog, but adds nothing to the page. */
export interface StartOffer {
  name: string;
  /** Call `onDone` when the offer was closed, or if there is nothing to offer. */
  load: () => Promise<ComponentType<{ onDone: () => void }>>;
}

/** Returns a component that shows the offers one after the other. One that fails is skipped until the next start. */
export const showOffersInOrder = (offers: readonly StartOffer[]) => {
  const currentIndex = createLiveValue(0);
  const useCurrentIndex = currentIndex.use;
  const views = offers.map(({ name, load }, index) => {
    // An earlier offer can finish again after a sign-in: don't go back to it.
    const onDone = () => currentIndex.set(Math.max(currentIndex.get(), index + 1));
    const { View } = lazyView(load, { name, onFailure: onDone });
    return <View key={name} onDone={onDone} />;
  });
  // Completed offers stay mounted, as they may show another one after a sign-in.
  return () => views.slice(0, useCurrentIndex() + 1);
};
