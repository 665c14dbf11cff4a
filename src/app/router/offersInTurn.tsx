import type { ComponentType } from 'react';
import { createLiveValue } from '@/base/store/liveValue';
import { lazyView } from '@/component/loading/lazyView';

/** Draws nothing beside the pages, but may lay something over them. */
export interface StartOffer {
  name: string;
  /** `onDone`: the user has closed what was offered, or there was nothing to offer. */
  load: () => Promise<ComponentType<{ onDone: () => void }>>;
}

/**
 * What the app offers at start, one after the other: each begins when the last is done. It fails without a word, and comes
 * again with the next start.
 */
export const offersInTurn = (offers: readonly StartOffer[]) => {
  const reached = createLiveValue(0);
  const useReached = reached.use;
  const views = offers.map(({ name, load }, place) => {
    const onDone = () => reached.set(Math.max(reached.get(), place + 1));
    const { View } = lazyView(load, { name, onFailure: onDone });
    return <View key={name} onDone={onDone} />;
  });
  // Offers that are done stay drawn: one of them may have more to offer after a sign-in.
  return () => views.slice(0, useReached() + 1);
};
