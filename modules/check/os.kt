package android.os

interface IBinder

class Looper {
  companion object {
    fun getMainLooper() = Looper()
  }
}

class Handler(looper: Looper) {
  fun postDelayed(run: Runnable, ms: Long) = true
  fun removeCallbacksAndMessages(token: Any?) = Unit
}

class PowerManager {
  fun newWakeLock(level: Int, tag: String) = WakeLock()

  class WakeLock {
    fun acquire() = Unit
    fun release() = Unit
  }

  companion object {
    const val PARTIAL_WAKE_LOCK = 1
  }
}

class Build {
  class VERSION {
    companion object {
      val SDK_INT = 0
    }
  }

  class VERSION_CODES {
    companion object {
      const val O = 26
    }
  }
}
