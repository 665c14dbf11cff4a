import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import type { TabProps } from '@/bot/detail/BotDetail';
import { useBotOrder } from '@/bot/live/botOrders';
import { Followers, SharedProfits } from '@/bot/screens/detail/records/Followers';
import { ChoicePills } from '@/component/tabs/ChoicePills';

const lists = { followers: Followers, sharedProfits: SharedProfits };

/** Followers of a published bot, and the profit shared by them. */
export const FollowersTab = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const [selectedList, setSelectedList] = useState<keyof typeof lists>('followers');
  // The stored record, without live prices, avoids rendering the list on each price.
  const storedBot = useBotOrder(bot.id) ?? bot;
  const List = lists[selectedList];
  return (
    <View style={{ flex: 1 }}>
      <ChoicePills
        choices={[
          { key: 'followers', title: st('bot_records_followers') },
          { key: 'sharedProfits', title: st('bot_records_shared') },
        ]}
        chosen={selectedList}
        onChoose={setSelectedList}
      />
      <List key={selectedList} bot={storedBot} isVisible={isVisible} />
    </View>
  );
};
