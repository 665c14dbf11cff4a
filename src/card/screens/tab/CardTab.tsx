import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import Plus from 'lucide-react-native/icons/plus';
import { View } from 'react-native';
import { navigate, type TabParams } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { type CardTabKey, kindOf } from '@/card/kinds';
import { CardOverview } from '@/card/screens/overview/CardOverview';
import type { Card, CardType } from '@/card/terms';
import { useCards } from '@/card/useCards';
import { TapGuard } from '@/component/button/TapGuard';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { MaintenanceLocation } from '@/wallet/notices/maintenance';
import { useMaintenanceView } from '@/wallet/views/useMaintenanceView';
import { CardTabView } from './CardTabView';
import useInitialCardTab from './useInitialCardTab';

/** In the order of the tabs. */
const titles: Record<CardTabKey, PlainMessageId> = {
  VISA: 'word_visa_card',
  MASTER: 'card_issuer_master',
  FAMILY: 'card_kind_family',
  CORPORATE: 'card_kind_corporate',
};
/** Tabs shown to all users. The others appear if the user has such a card. */
const defaultTabs: ReadonlySet<CardTabKey> = new Set(['VISA', 'MASTER']);
const isTab = (key: string): key is CardTabKey => Object.hasOwn(titles, key);
const allTabs = Object.keys(titles).filter(isTab);

const tabOf = (card: Card | undefined) => card && kindOf(card).tab;
/**
 * Initial card type for the page where further cards are ordered. Only the Visa tab has several types; the others have the name
 * of their only type.
 */
const initialTypeFor = (tab: CardTabKey | undefined): CardType | undefined =>
  tab === 'VISA' ? 'NORMAL' : tab;

/** Overview of payment cards, with a tab for each kind that the user has or can order. */
export const CardTab = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // The card page is a screen of the earn tab, whose route is "ARBITRAGE".
  const navigation = useNavigation<NavigationProp<TabParams, 'ARBITRAGE'>>();
  const { params } = useRoute<RouteProp<TabParams, 'ARBITRAGE'>>();
  const maintenance = useMaintenanceView(MaintenanceLocation.velkorCard);
  const { initialTab, updateInitialTab } = useInitialCardTab();
  const { cards: allCards, loadedCards, isLoading } = useCards();
  // Empty until both issuers have responded. If one of them fails, only the cards of the other one.
  const cards = allCards ?? (isLoading ? [] : loadedCards);

  const ownedTabs = new Set(cards.map(tabOf));
  const activeTabs = new Set(cards.filter(({ status }) => status !== 'CANCELLED').map(tabOf));
  const keys = allTabs.filter((key) => defaultTabs.has(key) || ownedTabs.has(key));
  // The requested tabs in order of priority: from a link or the last tap, from a linked card, stored, or with an active card.
  const candidates = [
    params?.card_type,
    tabOf(cards.find(({ card_id }) => card_id === params?.card_id)),
    initialTab,
    keys.find((key) => activeTabs.has(key)),
  ];
  const selectedKey = candidates.find((key) => keys.some((tabKey) => tabKey === key));
  const shown = Math.max(
    0,
    keys.findIndex((key) => key === selectedKey),
  );
  const selectTab = (index: number) => {
    const tab = keys[index];
    if (!tab || index === shown) return;
    navigation.setParams({ card_type: tab });
    updateInitialTab(tab);
  };
  return (
    <View style={style.page}>
      {maintenance}
      <TapGuard
        // The notice moves the tabs, so that a tap could hit another one.
        positionKey={String(Boolean(maintenance))}
      >
        <CardTabView
          tabs={keys.map((key) => ({ key, title: st(titles[key]) }))}
          shown={shown}
          onShow={selectTab}
          renderScene={({ key }, isShown) =>
            isTab(key) && <CardOverview tab={key} initialCardId={params?.card_id} isShown={isShown} />
          }
          end={
            cards.length > 0 && (
              <TouchableOpacity
                aria-label={st('card_order')}
                onPress={() =>
                  navigate('PayCardIntroductionMulti', { card_type: initialTypeFor(keys[shown]) })
                }
                style={style.order}
              >
                <Plus size={22} color={accent} />
              </TouchableOpacity>
            )
          }
        />
      </TapGuard>
    </View>
  );
};

const styles = createStyles(() => ({
  page: { flex: 1 },
  order: { width: 44, height: 44, marginEnd: -11, alignItems: 'center', justifyContent: 'center' },
}));
