/*
 * Maps the route names of the wallet to loaders of their screens, and tells which of these pages a
 * link may open. Each loader wraps a dynamic import, so a screen's module is requested when its
 * loader is called, not when this map is created. The same map gives the wallet's entry in
 * `AreaRoutes` its type, so names and parameters are declared once, here and in the screens.
 */
import { defineArea } from '@/base/route/defineArea';
// Imported at start-up, so that stored balances are removed when the user changes.
import './balances/lastBalances';

/**
 * The keys are the names that navigation uses, and they can differ from the module names. Code
 * elsewhere repeats them as plain strings: `navigationToAccountTab` pops to 'AccountPageV2', for
 * example. Renaming a key therefore also means changing such strings and the entry in `deepLinks`.
 */
const routes = {
  AccountPageV2: () => import('./screens/assets/AssetsPage'),
  BalanceGroupPage: () => import('./screens/assets/BalanceGroupPage'),
  MyWalletPage: () => import('./screens/coin/MyWalletPage'),
  FrozenBalancePage: () => import('./screens/coin/FrozenBalancePage'),
  SpotCoinOverView: () => import('./screens/coin/SpotCoinOverView'),
  AddressAddPage: () => import('./screens/addressBook/AddressAddPage'),
  AddressBookPage: () => import('./screens/addressBook/AddressBookPage'),
  RQScanner: () => import('./screens/scanner/VisionScannerView'),
  TransactionExportPage: () => import('./screens/export/TransactionExportPage'),
  withdraw: () => import('./screens/withdrawal/WithdrawPage'),
  WithdrawFeePage: () => import('./screens/withdrawal/WithdrawFeePage'),
  Deposit: () => import('./screens/deposit/DepositPage'),
  DepositInfoDisplayPage: () => import('./screens/deposit/DepositInfoDisplayPage'),
  QuickBuyCrypto: () => import('./screens/cardPurchase/QuickBuyCrypto'),
  QuickBuyCryptoChooseCard: () => import('./screens/cardPurchase/QuickBuyCryptoChooseCard'),
  QuickBuyCryptoManageCard: () => import('./screens/cardPurchase/QuickBuyCryptoManageCard'),
  QuickBuyCryptoOrders: () => import('./screens/cardPurchase/QuickBuyCryptoOrders'),
  QuickBuyCryptoResult: () => import('./screens/cardPurchase/QuickBuyCryptoResult'),
  BankTransferPage: () => import('./screens/fiat/BankTransferPage'),
  // Shares its module with the entry below, but only this name is listed in `deepLinks`.
  BankTransferDetail: () => import('./screens/fiat/BankTransferDetail'),
  // A second name of `BankTransferDetail`, which the app itself doesn't use.
  SEPADETAIL: () => import('./screens/fiat/BankTransferDetail'),
  AchDetail: () => import('./screens/fiat/AchDetail'),
  FiatAddressPage: () => import('./screens/fiat/FiatAddressPage'),
  AuthenticationAndRecharge: () => import('./screens/fiat/AuthenticationAndRecharge'),
  FutureAccountCoinTransfer: () => import('./screens/transfer/TransferPage'),
  TransferRecordPage: () => import('./screens/transfer/TransferRecordPage'),
  AssetSwap: () => import('./screens/conversion/AssetSwapPage'),
  dwHistory: () => import('./screens/history/DWHistoryPage'),
  SpotCoinJournalPage: () => import('./screens/journal/SpotCoinJournalPage'),
  SpotCoinPriceChangePage: () => import('./screens/journal/SpotCoinPriceChangePage'),
  UnfreezeCenterPage: () => import('./screens/unfreeze/UnfreezeCenterPage'),
  MoveUSPage: () => import('./screens/moveToUS/MoveUSPage'),
};

/**
 * Merges the wallet into the shared interface of all areas. This exists for the type checker only
 * and emits no code. Since it uses `typeof routes`, a screen added to the map is part of the type
 * without a change here.
 */
declare module '@/base/route/params' {
  interface AreaRoutes {
    wallet: typeof routes;
  }
}

/**
 * A route that is missing from `deepLinks`, such as `AddressAddPage`, isn't declared as open to
 * links, while an empty list declares a page that takes no parameters from them. For example,
 * `withdraw` accepts a coin, a chain and `isToUser` from a link, but neither an address nor an
 * amount.
 */
export const walletArea = defineArea({
  name: 'wallet',
  routes,
  // Pages that links can open, with the parameters that these may set.
  deepLinks: {
    AccountPageV2: [],
    MyWalletPage: [],
    SpotCoinOverView: ['coin'],
    // `currency` is the coin on one chain, such as "USDT_TRC20".
    withdraw: ['coin', 'currency', 'isToUser'],
    WithdrawFeePage: [],
    Deposit: [],
    DepositInfoDisplayPage: ['currentCoinName'],
    MoveUSPage: [],
    // After a reload, these show the same coin or form again. None of them moves money.
    FrozenBalancePage: ['coin'],
    SpotCoinJournalPage: ['coin', 'initType'],
    SpotCoinPriceChangePage: ['coin'],
    BankTransferDetail: ['company'],
    FiatAddressPage: ['owner'],
  },
});
