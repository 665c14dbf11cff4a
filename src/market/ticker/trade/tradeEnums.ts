// What the trade packages share with the app, under one import.
export { useSafeAreaInsets } from 'react-native-safe-area-context';
export { LocalStorageKey } from '@/network/store/LocalStorageKey';
export { ExchangeSymbolTags } from '../../tags/ExchangeSymbolTags';
export { BonusRegisterFailedReason, BotBonusFailReason, BotBonusStatus } from './botBonus';
export { BotTriggerPriceType } from './BotTriggerPriceType';
export { SlippageType } from './SlippageType';
export { StableCoin } from './StableCoin';
