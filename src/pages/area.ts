import { defineArea } from '@/app/base/area/defineArea';

export const pagesArea = defineArea({
  tabs: { VELKOR: () => import('./screens/home/HomePage') },
});
