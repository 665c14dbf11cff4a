/** Names of the traces for `PerfReportTool`. */
export enum PerfReportKey {
  LAUNCH_HOME_PAGE_SHOW = 'launch_home_page_show',
  LAUNCH_HOME_PAGE_DATA_SHOW = 'launch_home_page_data_show',
  HOME_BANNER_LOADING = 'home_banner_loading',
  HOME_PROFIT_RANKING_LOADING = 'home_profit_ranking_loading',
}
