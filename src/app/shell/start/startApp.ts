import { loadLanguage } from '@/app/base/texts/localeData';
import { areas } from '../areas';
import { tabPages } from '../router/pages';

/** Runs what the areas do at start, and settles when the first page can be drawn whole. */
export const startApp = async () => {
  for (const area of areas) for (const start of area.start ?? []) start();
  await Promise.allSettled([loadLanguage('en'), tabPages.VELKOR.preload()]);
};
