import { defineArea } from '@/base/area/defineArea';

export const pagesArea = defineArea({
  tabs: { VELKOR: () => import('./screens/home/HomePage') },
});
