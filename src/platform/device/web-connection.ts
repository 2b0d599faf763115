/** What some web views tell of the network behind them; the standard types lack it. */
interface WebConnection extends EventTarget {
  readonly downlink?: number;
  readonly downlinkMax?: number;
  readonly effectiveType?: string;
  readonly rtt?: number;
  readonly saveData?: boolean;
  readonly type?: string;
}

export function webConnection(): WebConnection | undefined {
  return (navigator as { connection?: WebConnection }).connection;
}

/** Its fields are no members of its own, so it has no JSON text by itself. */
export function describeConnection(connection: WebConnection): string {
  const { downlink, downlinkMax, effectiveType, rtt, saveData, type } = connection;
  return JSON.stringify({ downlink, downlinkMax, effectiveType, rtt, saveData, type });
}
