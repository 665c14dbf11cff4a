import { defineArea } from '@/app/base/area/defineArea';

export const marketArea = defineArea({
  afterStart: [async () => (await import('./startMarket')).startMarket()],
});
