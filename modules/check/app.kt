package android.app

import android.content.Context
import android.content.Intent
import android.os.IBinder

class Application : Context()

abstract class Service : Context() {
  abstract fun onBind(intent: Intent?): IBinder?
  open fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int = 0
  open fun onDestroy() = Unit
  fun startForeground(id: Int, notification: Notification) = Unit
  fun stopSelf() = Unit

  companion object {
    const val START_NOT_STICKY = 2
  }
}

class Notification {
  class Builder(context: Context, channelId: String) {
    @Deprecated("Before channels") constructor(context: Context) : this(context, "")
    fun setSmallIcon(icon: Int) = this
    fun setContentTitle(title: CharSequence?) = this
    fun setContentIntent(intent: PendingIntent?) = this
    fun setOngoing(ongoing: Boolean) = this
    fun build() = Notification()
  }
}

class NotificationChannel(id: String, name: CharSequence, importance: Int)

class NotificationManager {
  fun createNotificationChannel(channel: NotificationChannel) = Unit

  companion object {
    const val IMPORTANCE_LOW = 2
  }
}

class PendingIntent {
  companion object {
    const val FLAG_IMMUTABLE = 1
    fun getActivity(context: Context, requestCode: Int, intent: Intent, flags: Int) = PendingIntent()
  }
}
