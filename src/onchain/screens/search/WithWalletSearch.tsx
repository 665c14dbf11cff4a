import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { searchHistories } from '@/onchain/search/searchHistories';
import { CoinSearchHeader } from '@/onchain/views/CoinSearchHeader';
import HomeSearchResultPage from './HomeSearchResultPage';

/** Adds a search for tokens and traders above a page. Its results cover the page. */
export const WithWalletSearch = ({ children }: { children: ReactNode }) => {
  const st = useStr();
  const [text, setText] = useState('');
  const [isOpen, setOpen] = useState(false);
  return (
    <View style={{ flex: 1 }}>
      <CoinSearchHeader
        hint={st('onchain_search_hint')}
        text={text}
        onChange={setText}
        searches={searchHistories.discover}
        onOpen={setOpen}
      />
      {isOpen && <HomeSearchResultPage text={text} />}
      {/* Hidden instead of unmounted, to keep the scroll position. */}
      <View style={{ flex: 1, display: isOpen ? 'none' : 'flex' }}>{children}</View>
    </View>
  );
};
