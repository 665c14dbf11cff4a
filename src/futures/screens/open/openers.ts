// Sheets of one-click positions that other areas open.

export { openCopySheet } from './copy/CopySheet';
