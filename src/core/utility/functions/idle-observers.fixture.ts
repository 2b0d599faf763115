class IdleObserver {
  observe(): void {}
  unobserve(): void {}
  disconnect(): void {}
}

/** Where nothing is laid out, nothing changes its size or place. */
export function stubObservers(): void {
  for (const observer of ['IntersectionObserver', 'ResizeObserver']) vi.stubGlobal(observer, IdleObserver);
}
