/*
 * Shows a picker for one market, chosen by the `menuType` of the route. The server's menu and the
 * catalogue give the lists, `chosenId` selects one of them, and `PickerTabs` places that list
 * beside the favourites. Meme coins leave this path early and get `MemeSymbolPicker` with the same
 * lists. Taps in the favourites, the market list and the search results all end in `pickPair`.
 */
import { useState } from 'react';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { DynamicSwitchableTickerPage } from '@/market/screens/list/DynamicSwitchableTickerPage';
import { marketListOf } from '@/market/screens/list/marketLists';
import { menuLists, type PickerMenuType } from '@/market/screens/list/menuLists';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { leveragedTokens } from '@/market/screens/list/tickerTags';
import { useMarketMenu } from '@/market/screens/list/useMarketMenu';
import { PickerTabs } from '@/market/screens/picker/layout/PickerTabs';
import { PairList } from '@/market/screens/picker/list/PairList';
import { createPick } from '@/market/screens/picker/pages/pickSymbol';
import { useStockEntry } from '@/market/screens/picker/pages/stockEntry';
import { SymbolPickPage } from '@/market/screens/picker/pages/SymbolPickPage';
import { useSymbolSearchList } from '@/market/screens/search/useSymbolSearchList';
import { MemeSymbolPicker } from './MemeSymbolPicker';

/**
 * The `Record` type demands a title for each menu type, so a new market fails to compile until it
 * has one here.
 */
const titles: Record<PickerMenuType, PlainMessageId> = {
  perp_main: 'market_type_future',
  spot_main: 'market_type_spot',
  spot_meme: 'picker_memes',
};
/**
 * Derived from `titles`, so that the check of the route's `menuType` accepts exactly the markets
 * that have a title.
 */
const menuTypes = Object.keys(titles) as PickerMenuType[];

/** Page for selecting a pair of a market. The server defines its menu. */
export default function DynamicSymbolPickerPage() {
  const params = useParams('DynamicSymbolPicker') ?? {};
  const { secondMenuId, onSymbolPickResult, enableMaxLeverage } = params;
  // The value can come from a link: validate it.
  const menuType = menuTypes.find((type) => type === params.menuType) ?? 'spot_main';
  const st = useStr();
  const data = useSymbolDataV2();
  const lists = menuLists(menuType, useMarketMenu(), data);
  // Added last, for the spot market only and only if it has pairs, so it becomes the default just
  // when the menu yields no other list.
  const leveragedList = marketListOf(leveragedTokens, data);
  if (menuType === 'spot_main' && leveragedList.symbols.length) lists.push(leveragedList);
  const [chosenId, setChosenId] = useState(secondMenuId);
  // Looked up on every render, as lists can change while data loads. An id that matches nothing
  // gives the first list; without lists this is undefined and the market tab shows no pairs.
  const chosen = lists.find(({ id }) => id === chosenId) ?? lists[0];
  // Starts with the market, as the first tab contains the favourites.
  const [index, setIndex] = useState(1);
  // Created once, as it ignores further taps after the first selection.
  const [pick] = useState(createPick);
  const pickPair = (symbol: ExchangeSymbol) => pick(symbol, menuType, { onSymbolPickResult });
  const isFutures = menuType === 'perp_main';
  // The search covers the whole market, not just the chosen list.
  const { allSymbols } = useSymbolSearchList(isFutures ? 'future_perpetual' : 'spot');
  // Reports that the page was opened. Also returns whether to offer stock tokens, which this page doesn't need.
  useStockEntry({ from: params.from });
  // Must stay below the hooks: `menuType` can change with the route, and React needs the same
  // hooks in each render.
  if (menuType === 'spot_meme') return <MemeSymbolPicker lists={lists} onPick={pickPair} />;
  return (
    <PickerTabs
      tabs={[
        { key: TickerPageName.PICKS, title: st('picker_favourites') },
        { key: menuType, title: st(titles[menuType]) },
      ]}
      index={index}
      onIndexChange={setIndex}
      symbols={allSymbols}
      onPick={pickPair}
      renderScene={({ key, ...scene }) =>
        key === TickerPageName.PICKS ? (
          <SymbolPickPage
            {...scene}
            {...{ enableMaxLeverage }}
            pickFutures={isFutures}
            onItemClick={pickPair}
          />
        ) : (
          <DynamicSwitchableTickerPage lists={lists} chosen={chosen?.id} onChoose={setChosenId}>
            {chosen && (
              <PairList
                {...scene}
                {...{ isFutures, enableMaxLeverage }}
                key={chosen.id}
                pageKey={chosen.id}
                pairs={chosen.symbols}
                onItemClick={pickPair}
              />
            )}
          </DynamicSwitchableTickerPage>
        )
      }
    />
  );
}
