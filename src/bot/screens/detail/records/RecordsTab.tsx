import { type ComponentType, memo, useState } from 'react';
import { View } from 'react-native';
import { useLocale } from '@/base/texts/translate';
import type { RecordKey, TabProps } from '@/bot/detail/BotDetail';
import { useBotOrder } from '@/bot/live/botOrders';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { recordsOf } from './recordsOf';

/** Memoized, so that a long list doesn't render with each price: see `storedBot`. */
const SelectedList = memo(({ List, ...props }: TabProps & { List: ComponentType<TabProps> }) => (
  <List {...props} />
));

/** All records of a bot, one list at a time, beginning with `first`. Lists load when they are first visible. */
export const RecordsTab = ({ bot, isVisible, first }: TabProps & { first?: RecordKey }) => {
  // `recordsOf` translates the titles.
  useLocale();
  const sections = recordsOf(bot);
  const [key, setKey] = useState<string | undefined>(first);
  const [hasBeenVisible, setHasBeenVisible] = useState(isVisible);
  // `bot` is a new object with each price. The stored bot only changes when the server sends an update.
  const storedBot = useBotOrder(bot.id) ?? bot;
  if (isVisible && !hasBeenVisible) setHasBeenVisible(true);
  const selectedSection = sections.find((section) => section.key === key) ?? sections[0];
  if (!hasBeenVisible || !selectedSection) return null;
  return (
    <View style={{ flex: 1 }}>
      {sections.length > 1 && (
        <ChoicePills choices={sections} chosen={selectedSection.key} onChoose={setKey} />
      )}
      <SelectedList
        key={selectedSection.key}
        List={selectedSection.List}
        bot={storedBot}
        isVisible={isVisible}
      />
    </View>
  );
};
