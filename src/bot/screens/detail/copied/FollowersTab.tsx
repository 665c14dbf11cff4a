import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import type { TabProps } from '@/bot/detail/BotDetail';
import { useBotOrder } from '@/bot/live/botOrders';
import { Followers, SharedProfits } from '@/bot/screens/detail/records/Followers';
import { ChoicePills } from '@/component/tabs/ChoicePills';

const lists = { followers: Followers, sharedProfits: SharedProfits };

/** Who follows a bot that its owner has published, and what that has brought. */
export const FollowersTab = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const [chosen, choose] = useState<keyof typeof lists>('followers');
  // Prices change nothing here.
  const recorded = useBotOrder(bot.id) ?? bot;
  const List = lists[chosen];
  return (
    <View style={{ flex: 1 }}>
      <ChoicePills
        choices={[
          { key: 'followers', title: st('bot_records_followers') },
          { key: 'sharedProfits', title: st('bot_records_shared') },
        ]}
        chosen={chosen}
        onChoose={choose}
      />
      <List key={chosen} bot={recorded} isVisible={isVisible} />
    </View>
  );
};
