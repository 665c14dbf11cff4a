import { useEffect, useEffectEvent } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { botOrders, refreshBots } from '@/bot/live/botOrders';
import { askForRatingAfter } from './ratingPrompt';

const isRunning = (id: string) => botOrders.get(id)?.isRunning === true;

/** When a listed bot has closed, for any reason, refreshes the lists and may ask for a rating of the app. */
export const useRefreshAfterClosing = (ids: readonly string[] | undefined) => {
  const isPageActive = usePageActive();
  // No prompt while another page is open.
  const askForRating = useEffectEvent((id: string) => {
    if (isPageActive) askForRatingAfter(id);
  });
  useEffect(() => {
    const running = new Set(ids?.filter(isRunning));
    const createListener = (id: string) => () => {
      if (isRunning(id) || !running.delete(id)) return;
      refreshBots();
      askForRating(id);
    };
    const unsubscribes = [...running].map((id) => botOrders.follow(id, createListener(id)));
    return () => {
      for (const unsubscribe of unsubscribes) unsubscribe();
    };
  }, [ids]);
};
