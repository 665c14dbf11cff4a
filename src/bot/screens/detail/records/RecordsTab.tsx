import { type ComponentType, memo, useState } from 'react';
import { View } from 'react-native';
import { useLocale } from '@/base/texts/translate';
import type { RecordKey, TabProps } from '@/bot/detail/BotDetail';
import { useBotOrder } from '@/bot/live/botOrders';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { recordsOf } from './recordsOf';

/** Renders again when the record of the bot changes, not with each price. */
const Chosen = memo(({ List, ...props }: TabProps & { List: ComponentType<TabProps> }) => (
  <List {...props} />
));

/** All records of a bot, one list at a time. Lists load when they are first visible. */
export const RecordsTab = ({ bot, isVisible, first }: TabProps & { first?: RecordKey }) => {
  useLocale();
  const sections = recordsOf(bot);
  const [key, setKey] = useState<string | undefined>(first);
  const [wasSeen, setWasSeen] = useState(isVisible);
  const recorded = useBotOrder(bot.id) ?? bot;
  if (isVisible && !wasSeen) setWasSeen(true);
  const chosen = sections.find((section) => section.key === key) ?? sections[0];
  if (!wasSeen || !chosen) return null;
  return (
    <View style={{ flex: 1 }}>
      {sections.length > 1 && <ChoicePills choices={sections} chosen={chosen.key} onChoose={setKey} />}
      <Chosen key={chosen.key} List={chosen.List} bot={recorded} isVisible={isVisible} />
    </View>
  );
};
