import { useState } from 'react';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { leveragedTokens } from '@/market/screens/list/tickerTags';
import { PickerTabs } from '@/market/screens/picker/layout/PickerTabs';
import { symbolsOfPage } from '@/market/screens/picker/list/symbolsOfPage';
import { createPick } from '@/market/screens/picker/pages/pickSymbol';
import { useStockEntry } from '@/market/screens/picker/pages/stockEntry';
import { SymbolPickPage } from '@/market/screens/picker/pages/SymbolPickPage';
import { DynamicSwitchableTickerPage } from './DynamicSwitchableTickerPage';
import { MemeSymbolPicker } from './MemeSymbolPicker';
import { menuEntries, type PickerMenuType, symbolsOfMenu } from './menuTabs';
import { useMarketMenu } from './useMarketMenu';

const titles: Record<PickerMenuType, PlainMessageId> = {
  perp_main: 'market_type_future',
  spot_main: 'market_type_spot',
  spot_meme: 'picker_memes',
};
const menuTypes = Object.keys(titles) as PickerMenuType[];

/** Page for selecting a pair of a market. The server defines its menu. */
export default function DynamicSymbolPickerPage() {
  const params = useParams('DynamicSymbolPicker') ?? {};
  const { secondMenuId, onSymbolPickResult, enableMaxLeverage } = params;
  // The value can come from a link: validate it.
  const menuType = menuTypes.find((type) => type === params.menuType) ?? 'spot_main';
  const st = useStr();
  const data = useSymbolDataV2();
  const serverEntries = menuEntries(menuType, useMarketMenu(), data);
  const tokens = menuType === 'spot_main' ? symbolsOfPage(leveragedTokens, data) : [];
  const entries = tokens.length
    ? [
        ...serverEntries,
        { id: leveragedTokens, title: 'ticker_tag_leveraged_tokens', symbols: tokens } as const,
      ]
    : serverEntries;
  const [index, setIndex] = useState(1);
  const [pick] = useState(createPick);
  const choose = (symbol: ExchangeSymbol) => pick(symbol, menuType, { onSymbolPickResult });
  const isFutures = menuType === 'perp_main';
  useStockEntry({ from: params.from });
  if (menuType === 'spot_meme') return <MemeSymbolPicker entries={entries} onPick={choose} />;
  return (
    <PickerTabs
      tabs={[
        { key: TickerPageName.PICKS, title: st('picker_favourites') },
        { key: menuType, title: st(titles[menuType]) },
      ]}
      index={index}
      onIndexChange={setIndex}
      symbols={symbolsOfMenu(menuType, data)}
      onPick={choose}
      renderScene={({ key, ...scene }) =>
        key === TickerPageName.PICKS ? (
          <SymbolPickPage
            {...scene}
            {...{ enableMaxLeverage }}
            pickFutures={isFutures}
            onItemClick={choose}
          />
        ) : (
          <DynamicSwitchableTickerPage
            {...scene}
            entries={entries}
            firstId={secondMenuId}
            isFutures={isFutures}
            enableMaxLeverage={enableMaxLeverage}
            onItemClick={choose}
          />
        )
      }
    />
  );
}
