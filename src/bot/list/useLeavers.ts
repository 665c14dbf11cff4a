import { useEffect, useEffectEvent } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { botOrders, refreshBots } from '@/bot/live/botOrders';
import { askForRatingAfter } from './ratingPrompt';

const isRunning = (id: string) => botOrders.get(id)?.isRunning === true;

/** A bot that ends by itself leaves the list of those that run: the lists are asked for again. */
export const useLeavers = (ids: readonly string[] | undefined) => {
  const isShown = usePageActive();
  // Whoever does something else meanwhile isn't interrupted.
  const askForRating = useEffectEvent((id: string) => {
    if (isShown) askForRatingAfter(id);
  });
  useEffect(() => {
    const running = new Set(ids?.filter(isRunning));
    const look = (id: string) => () => {
      if (isRunning(id) || !running.delete(id)) return;
      refreshBots();
      askForRating(id);
    };
    const stops = [...running].map((id) => botOrders.follow(id, look(id)));
    return () => {
      for (const stop of stops) stop();
    };
  }, [ids]);
};
