import { defineArea } from '@/base/area/defineArea';
import { detailAddresses, detailRoutes } from './detail/detailRoutes';

const routes = {
  ...detailRoutes,
  CreateBotDetails: () => import('./screens/create/CreateBotPage'),
  GridFuturesFundRecordPage: () => import('./screens/running/records/GridFuturesFundRecordPage'),
};

declare module '@/base/route/params' {
  interface AreaRoutes {
    bot: typeof routes;
  }
}

export const botArea = defineArea({
  name: 'bot',
  routes,
  tabs: { TRADE: () => import('./screens/catalogue/BotTab') },
  fromOutside: { CreateBotDetails: ['botType'], ...detailAddresses },
});
