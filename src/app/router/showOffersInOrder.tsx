import type { ComponentType } from 'react';
import { createLiveValue } from '@/base/store/liveValue';
import { lazyView } from '@/component/loading/lazyView';

/** Renders no content itself, but may open a dialog. */
export interface StartOffer {
  name: string;
  /** Call `onDone` when the offer was closed, or if there is nothing to offer. */
  load: () => Promise<ComponentType<{ onDone: () => void }>>;
}

/** Shows the app's offers at start, one after the other. One that fails is skipped until the next start. */
export const showOffersInOrder = (offers: readonly StartOffer[]) => {
  const currentIndex = createLiveValue(0);
  const useCurrentIndex = currentIndex.use;
  const views = offers.map(({ name, load }, index) => {
    const onDone = () => currentIndex.set(Math.max(currentIndex.get(), index + 1));
    const { View } = lazyView(load, { name, onFailure: onDone });
    return <View key={name} onDone={onDone} />;
  });
  // Completed offers stay mounted, as they may show another one after a sign-in.
  return () => views.slice(0, useCurrentIndex() + 1);
};
