/*
 * Declares the area whose VELKOR tab imports its page on demand.
 */
import { defineArea } from '@/base/area/defineArea';

export const pagesArea = defineArea({
  name: 'pages',
  tabs: { VELKOR: () => import('./screens/home/HomePage') },
});
