import { useState } from 'react';
import { View } from 'react-native';
import { useSlice } from '@/base/store/useSlice';
import { loadTexts } from '@/base/texts/loadTexts';
import { lazyView } from '@/component/loading/lazyView';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { changeTrelmKlineInterval, tokenIntervals, trelmKlineInterval } from '@/onchain/token/chosenInterval';
import { useUserIndicatorSetting } from '@/onchain/token/indicatorStatus';
import { useTrelmKlineData } from '@/onchain/token/tokenCandles';

const height = 340;

const { View: Chart } = lazyView(
  async () => {
    const [{ TokenChart }] = await Promise.all([
      import('@/market/views/chart/TokenChart'),
      loadTexts('market'),
    ]);
    return TokenChart;
  },
  { name: 'token chart' },
);
const { View: Settings } = lazyView(
  async () => {
    const [{ SpotCandleSetting }] = await Promise.all([
      import('@/market/screens/chartSettings/sheet/SpotCandleSetting'),
      loadTexts('market'),
    ]);
    return SpotCandleSetting;
  },
  { name: 'chart settings' },
);

interface Props {
  token_address: string;
  name: string;
  /** Purchases and sales to mark in the chart. `time` is in milliseconds. */
  trades?: { time: number; side: 'buy' | 'sell' }[];
}

/** Candlestick chart of a token. */
export const TokenKline = ({ token_address, name, trades }: Props) => {
  const interval = useSlice(trelmKlineInterval);
  const { feed, precision } = useTrelmKlineData(token_address);
  const { hasIndicators, onSettingsOpened } = useUserIndicatorSetting(useIndicatorData());
  // Undefined until the first opening, so that the code of the settings isn't loaded before.
  const [settings, setSettings] = useState<'open' | 'closed'>();
  const openSettings = () => {
    onSettingsOpened();
    setSettings('open');
  };
  return (
    <View style={{ height }}>
      <Chart
        id={token_address}
        intervals={tokenIntervals}
        onChoose={changeTrelmKlineInterval}
        onOpenIndicators={openSettings}
        isPlain={!hasIndicators}
        {...{ name, feed, precision, trades, interval }}
      />
      {settings && (
        // The chart can't show the user's own orders, so its settings don't offer them.
        <Settings hasUserMarks={false} isVisible={settings === 'open'} onHide={() => setSettings('closed')} />
      )}
    </View>
  );
};
