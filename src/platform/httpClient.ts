import axios from 'axios';

/** The one client through which every request leaves the app. A time-out ends with the code "ECONNABORTED". */
export const httpClient = axios.create({ timeout: 15_000 });
