import { tvMetrics } from '@/tv/ui/theme';

/** A list that fills a sheet below its head. */
export const sheetList = {
  flex: 1,
  marginLeft: tvMetrics.contentLeft,
  marginRight: tvMetrics.overscanX,
  marginBottom: tvMetrics.overscanY,
};
