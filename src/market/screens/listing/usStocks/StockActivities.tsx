/*
 * Queries the promotions of one fixed activity group in the user's language and lays them out as
 * padded banners in a carousel. The same `focused` flag goes to the query and to the carousel's
 * motion, so both follow the screen's focus.
 */
import { View } from 'react-native';
import { useLocale } from '@/base/texts/translate';
import { Carousel } from '@/component/layout/Carousel';
import { ActiveGroupId, useActivityList } from '@/market/listing/activityList';
import { InnovateActivityBanner } from '@/market/screens/coin/activity/InnovateActivityBanner';

/** Promotions for stock traders, shown above the list of stocks. */
export const StockActivities = ({ focused }: { focused: boolean }) => {
  const activities = useActivityList({ group_id: ActiveGroupId.TRAD_FI, app_lang: useLocale() }, focused);
  // With an empty list the component takes up no room above the stocks.
  if (!activities.length) return null;
  return (
    <Carousel isRunning={focused}>
      {activities.map((activity) => (
        <View key={activity.id} style={{ paddingHorizontal: 16, paddingVertical: 8 }}>
          <InnovateActivityBanner banner={activity} activityId={activity.id} placement="stocks" />
        </View>
      ))}
    </Carousel>
  );
};
