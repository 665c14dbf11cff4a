/*
 * Shows a token as a round image, alone or as an overlapping pair for swaps. ETH gets the app's
 * own icon; other tokens get their logo if `isSafePicture` accepts it and it hasn't failed to
 * load, or else the initial of their symbol.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { initialOf } from '@/onchain/records/tokenNameFields';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { isSafePicture } from '@/onchain/token/safePicture';
import { Picture } from '@/platform/picture/picture';

interface Props {
  token: Pick<WalletToken, 'token_address' | 'symbol' | 'logo'>;
  size?: number;
}

/** Image of a token, or its first letter. Images of the app are used for ETH only, as other tokens can copy a symbol. */
export const WalletIconCoin = ({ token: { token_address, symbol, logo }, size = 32 }: Props) => {
  const style = useStyle(styles);
  const { fill } = useTheme();
  // Holds the logo that failed rather than a flag: if the component is reused for another token,
  // the new logo differs from it and is tried without a reset. The hook has to stay above the
  // return for ETH, as hooks must run in the same order on each render.
  const [failedLogo, setFailedLogo] = useState<string>();
  if (token_address === ETH_ADDRESS) return <IconCoinMarket target="ETH" size={size} />;
  const box = { width: size, height: size, borderRadius: size / 2 };
  return (
    <View aria-hidden style={[style.box, box]}>
      {logo && isSafePicture(logo) && logo !== failedLogo ? (
        <Picture uri={logo} side={size} color={fill} onError={() => setFailedLogo(logo)} />
      ) : (
        <Text allowFontScaling={false} style={[style.letter, { fontSize: size * 0.44 }]}>
          {initialOf(symbol)}
        </Text>
      )}
    </View>
  );
};

/** Images of both tokens of a swap. */
export const WalletIconCoinDual = ({
  source,
  target,
}: {
  source: Props['token'];
  target: Props['token'];
}) => {
  const style = useStyle(styles);
  return (
    <View aria-hidden style={style.pair}>
      <WalletIconCoin token={source} size={20} />
      <View style={style.over}>
        <WalletIconCoin token={target} size={28} />
      </View>
    </View>
  );
};

/**
 * `over` measures 32, the image of 28 plus a border of 2 on both sides, hence its radius of 16.
 * Placed at 6, its image spans 8 to 36 and ends flush with `pair`, while the border reaches 2
 * beyond. Change these numbers together with the sizes in `WalletIconCoinDual`.
 */
const styles = createStyles((t) => ({
  box: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden', backgroundColor: t.fill },
  letter: { fontWeight: '600', color: t.secondary },
  pair: { width: 36, height: 36 },
  over: { position: 'absolute', start: 6, top: 6, borderRadius: 16, borderWidth: 2, borderColor: t.bg },
}));
